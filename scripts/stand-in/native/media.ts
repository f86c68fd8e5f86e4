import { copyFileSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { basename, extname, join } from 'node:path';
import type { MediaPlugin } from '@capacitor-community/media';
import type { TextToSpeechPlugin } from '@capacitor-community/text-to-speech';
import type { CapacitorBarcodeScannerPlugin } from '@capacitor/barcode-scanner';
import type { CameraPlugin } from '@capacitor/camera';
import type { FilePickerPlugin } from '@capawesome/capacitor-file-picker';
import type { CapacitorAudioRecorderPlugin } from '@capgo/capacitor-audio-recorder';
import type { SpeechRecognitionPlugin } from '@capgo/capacitor-speech-recognition';
import { addressOf, cacheFolder, fileAt } from './files.ts';
import { type Native, NativeFailure, type Phone } from './native.ts';

/** What a phone draws of any picture, also of one that its web view can't. */
const smallPicture = 'src/assets/p1.jpg';

/** What the user takes, films, chooses, scans and says. */
export function media(phone: Phone) {
  const { now, disk, platform } = phone;
  /** What the phone's own screen hands over, once; a cancel is told by a failure. */
  const takeChosen = (cancelled: NativeFailure) => {
    const files = now.chosen.splice(0);
    if (files.length === 0) throw cancelled;
    return files;
  };
  const copyTo = (folder: string, file: string) => {
    const copy = join(folder, `${Date.now()}-${basename(file)}`);
    mkdirSync(folder, { recursive: true });
    copyFileSync(file, copy);
    return copy;
  };
  /** An iPhone writes a file's name as an address wants it, Android as it stands. */
  const placeOf = (copy: string) => {
    const uri = platform === 'ios' ? addressOf(copy) : copy;
    return { uri, webPath: `https://localhost/_capacitor_file_${uri.replace(/^file:\/\//, '')}` };
  };
  const result = (file: string, type = 0) => {
    const copy = copyTo(cacheFolder(phone), file);
    return { type, ...placeOf(copy), thumbnail: readFileSync(smallPicture, 'base64'), saved: false };
  };
  const checkCamera = () => {
    if (now.refused.has('camera')) throw new NativeFailure("Couldn't access camera.", 'OS-PLUG-CAMR-0003');
  };

  const Camera: Native<CameraPlugin> = {
    takePhoto: () => {
      checkCamera();
      return result(takeChosen(new NativeFailure("Couldn't take photo.", 'OS-PLUG-CAMR-0006'))[0]);
    },
    // The older way, which tells of failures by their words alone.
    getPhoto: async () => {
      if (now.isInCamera) await new Promise(() => undefined);
      if (now.refused.has('camera')) throw new NativeFailure('User denied access to camera');
      const { uri: path, webPath } = result(takeChosen(new NativeFailure('User cancelled photos app'))[0]);
      return { path, webPath, format: 'jpeg', saved: false };
    },
    recordVideo: () => {
      checkCamera();
      return result(takeChosen(new NativeFailure("Couldn't record video.", 'OS-PLUG-CAMR-0017'))[0], 1);
    },
    chooseFromGallery: () => {
      if (now.isOlder) throw new Error('The plugin can not read such a picture');
      const files = takeChosen(new NativeFailure("Couldn't choose media.", 'OS-PLUG-CAMR-0020'));
      return { results: files.map((file) => result(file)) };
    },
    editURIPhoto: ({ uri }) => result(fileAt(uri)),
  };

  const pickFiles = () => ({
    files: takeChosen(new NativeFailure('pickFiles canceled.')).map((file) => {
      const about = { name: basename(file), mimeType: 'image/jpeg', size: statSync(file).size };
      if (platform === 'ios') {
        const copy = copyTo(join(cacheFolder(phone), crypto.randomUUID()), file);
        const { uri: path, webPath } = placeOf(copy);
        return { ...about, path, webPath };
      }
      // A file of another app, which the phone knows by a number.
      const document = `documents/${encodeURIComponent(basename(copyTo(join(disk, 'documents'), file)))}`;
      return { ...about, path: `content://${document}`, webPath: `https://localhost/_capacitor_content_/${document}` };
    }),
  });
  const FilePicker: Native<FilePickerPlugin> = { pickFiles, pickImages: pickFiles };

  const CapacitorBarcodeScanner: Native<CapacitorBarcodeScannerPlugin> = {
    scanBarcode: () => {
      if (now.refused.has('camera')) throw new NativeFailure("Couldn't scan.", 'OS-PLUG-BARC-0007');
      if (!now.code) throw new NativeFailure("Couldn't scan.", 'OS-PLUG-BARC-0006');
      return { ScanResult: now.code, format: 0 };
    },
  };

  const microphone = () => (now.refused.has('microphone') ? 'denied' : 'granted');
  const CapacitorAudioRecorder: Native<CapacitorAudioRecorderPlugin> = {
    requestPermissions: () => ({ recordAudio: microphone() }),
    startRecording: () => {
      if (microphone() === 'denied') throw new NativeFailure('Microphone permission not granted.');
    },
    stopRecording: () => {
      const [file] = takeChosen(new NativeFailure('No active recording to stop.'));
      return { duration: 2400, uri: addressOf(copyTo(join(cacheFolder(phone), 'capacitor-audio-recorder'), file)) };
    },
    cancelRecording: () => undefined,
  };

  const SpeechRecognition: Native<SpeechRecognitionPlugin> = {
    requestPermissions: () => ({ speechRecognition: microphone() }),
    start: () => ({ matches: now.phrases }),
    getLastPartialResult: () => ({ available: true, text: now.phrases[0] ?? '', matches: now.phrases }),
    stop: () => undefined,
  };
  const TextToSpeech: Native<TextToSpeechPlugin> = { speak: () => undefined };

  const albums = join(disk, 'albums');
  const Media: Native<MediaPlugin> = {
    getAlbums: () => {
      mkdirSync(albums, { recursive: true });
      const names = readdirSync(albums);
      return { albums: names.map((name) => ({ name, identifier: join(albums, name) })) } as never;
    },
    createAlbum: ({ name }) => void mkdirSync(join(albums, name)),
    savePhoto: async ({ path, albumIdentifier = albums, fileName }) => {
      if (now.refused.has('photos')) throw new NativeFailure('Access to photos not allowed by user', 'accessDenied');
      mkdirSync(albumIdentifier, { recursive: true });
      const filePath = join(albumIdentifier, `${fileName}${extname(new URL(path).pathname)}`);
      writeFileSync(
        filePath,
        path.startsWith('file:') ? readFileSync(fileAt(path)) : await (await fetch(path)).bytes(),
      );
      return { filePath };
    },
  };

  return {
    Camera,
    CapacitorAudioRecorder,
    CapacitorBarcodeScanner,
    FilePicker,
    Media,
    SpeechRecognition,
    TextToSpeech,
  };
}

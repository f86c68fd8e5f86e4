import { inject, Service } from '@angular/core';
import { isPhone, platformName } from '@/platform/phone';
import { Setbacks } from '@/platform/setbacks';

const language = 'en-US';

/** Android's own window, closed without a word heard, answers with a bare number. */
const closed = /^-?\d+$/;

/** How long an iPhone listens, which does not notice by itself that the user has finished. */
const turn = 4000;

/** Hears short English phrases, and speaks. */
@Service()
export class Speech {
  private readonly setbacks = inject(Setbacks);

  /**
   * What the phone takes the phrase for, in lower case, the best guess first; nothing without permission. The sandbox
   * has it typed.
   */
  async listen(): Promise<string[]> {
    if (!isPhone) {
      const typed = SANDBOX && prompt('What do you say?');
      return typed ? [typed] : [];
    }
    try {
      const guesses = await this.hear();
      return guesses.map((guess) => guess.toLowerCase());
    } catch (failure) {
      if (!closed.test((failure as Error).message)) this.setbacks.tell('failure');
      return [];
    }
  }

  async speak(text: string): Promise<void> {
    const { TextToSpeech } = await import('@capacitor-community/text-to-speech');
    await TextToSpeech.speak({ text, lang: language, rate: 0.7 }).catch(() => undefined);
  }

  private async hear(): Promise<string[]> {
    const { SpeechRecognition } = await import('@capgo/capacitor-speech-recognition');
    if ((await SpeechRecognition.requestPermissions()).speechRecognition !== 'granted') {
      this.setbacks.tell('microphone');
      return [];
    }
    if (platformName === 'android') {
      const { matches = [] } = await SpeechRecognition.start({ language, popup: true });
      return matches;
    }
    await SpeechRecognition.start({ language, partialResults: true });
    await new Promise((done) => setTimeout(done, turn));
    const { matches = [] } = await SpeechRecognition.getLastPartialResult();
    await SpeechRecognition.stop();
    return matches;
  }
}

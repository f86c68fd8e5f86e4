import type { Platform } from '../../phone-project.ts';

export type Permission =
  'calendar' | 'camera' | 'contacts' | 'location' | 'microphone' | 'notifications' | 'photos' | 'storage';

/** What a phone has, and what its user and its surroundings do. A journey changes it as it goes. */
export interface Circumstances {
  /** What the user does not allow the app. */
  refused: Set<Permission>;
  /** How often the user was asked for the phone's storage, as phones up to Android 10 do. */
  storageQuestions: number;
  isOnline: boolean;
  /** How many requests still go out on connections that have died in the phone's sleep. */
  deadConnections: number;
  /** Whether servers leave out the certificate that vouches for theirs, and the web view has not fetched it yet. */
  lacksIssuer: boolean;
  /** The operation whose next reply gets lost, after its server has done what it asks. */
  losesReplyTo?: string;
  /** Whether downloads break off half-way, which the phone takes for their end. */
  breaksOff: boolean;
  /** Whether the phone's start screen still lies over the app. */
  isCovered: boolean;
  isInFront: boolean;
  /** Whether the disk takes anything more. */
  hasRoom: boolean;
  /** Whether the user has switched the phone's location on. */
  isLocated: boolean;
  /** Whether it is an Android 10. Indoors its plugin hears satellites alone; that of the camera can't read its library. */
  isOlder: boolean;
  position: { latitude: number; longitude: number };
  /** What the phone knows its user by. */
  biometry: 'finger' | 'face';
  /** Whether the user holds the right finger, or face, to the phone. */
  isRecognised: boolean;
  /** Whether the user stays in the camera, behind which Android may end the app. */
  isInCamera: boolean;
  /** The files that the user takes or chooses next, by their paths on this computer; without any, they cancel. */
  chosen: string[];
  /** The text of the code that the user holds before the camera; without one, they cancel. */
  code?: string;
  /** What the phone takes for the words that the user says. */
  phrases: string[];
  /** How large the user wants letters: 2 is twice the usual size. */
  letters: number;
  /** How much larger than its page asks for the web view draws letters. */
  textZoom: number;
  /** The number on the app's icon. */
  badge: number;
  contacts: { name: string; number: string }[];
  events: { title: string; start: Date; end: Date }[];
}

/** A phone as its plugins see it. */
export interface Phone {
  platform: Platform;
  /** The folder on this computer that stands for the phone's disk. */
  disk: string;
  now: Circumstances;
  /** What the app has handed to other apps: addresses, and files of the disk. */
  opened: string[];
  /** The phone's key-value stores, by what the plugins call theirs. */
  stores: Record<'preferences' | 'secrets', Map<string, string>>;
  /** Tells the app of an event. One to be kept waits for its first listener. */
  emit(plugin: string, event: string, data: object, isKept?: boolean): void;
}

/** The native side of a plugin: those of its methods that the app calls, typed as the plugin declares them. */
export type Native<P> = {
  [M in keyof P]?: P[M] extends (options: infer O, ...rest: never[]) => Promise<infer R>
    ? (options: NonNullable<O>, answer: (data: object) => void) => R | Promise<R>
    : never;
};

/** A failure as a plugin tells it. */
export class NativeFailure extends Error {
  readonly code?: string;
  readonly data?: object;

  constructor(message: string, code?: string, data?: object) {
    super(message);
    this.code = code;
    this.data = data;
  }
}

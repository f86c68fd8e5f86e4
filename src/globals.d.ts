/** The port of the sandbox that this build talks to, 0 in a release; set by the build. */
declare const SANDBOX: number;

/** The markup of a drawing, imported as a text. */
declare module '*.svg' {
  const markup: string;
  export default markup;
}

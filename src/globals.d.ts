/** The port of the sandbox that this build talks to, 0 in a release; set by the build. */
declare const SANDBOX: number;

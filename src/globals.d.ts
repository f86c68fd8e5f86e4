/** True in builds that talk to the sandbox; set by the build. */
declare const SANDBOX: boolean;

import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    // What the app logs shows only where a test fails.
    silent: 'passed-only',
    // The files of a page share its browser objects.
    restoreMocks: true,
    // A busy machine takes a while for the first screen of a file, and for what is polled.
    testTimeout: 30_000,
    expect: { poll: { timeout: 5000 } },
  },
});

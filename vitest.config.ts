import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    // What the app logs shows only where a test fails.
    silent: 'passed-only',
    // A busy machine takes a while for what is polled.
    expect: { poll: { timeout: 5000 } },
  },
});

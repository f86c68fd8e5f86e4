import { defineConfig } from 'vitest/config';

// What the app logs shows only where a test fails.
export default defineConfig({ test: { silent: 'passed-only' } });

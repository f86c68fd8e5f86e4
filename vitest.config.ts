import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: { silent: 'passed-only' },
  plugins: [
    {
      // A cache of this work tree's own: those that share their node_modules would otherwise spoil each other's runs.
      name: 'cache-folder',
      enforce: 'pre',
      config: () => ({ cacheDir: '.angular/cache/node_modules' }),
    },
  ],
});

import type { SqlRequest } from '@/platform/storage/sql-database';
import { openInFiles, openInMemory } from '@/platform/storage/sqlite-wasm';

// Another tab may hold the files, or the browser may have none.
const opened = openInFiles().catch(openInMemory);

addEventListener('message', async ({ data, ports: [asker] }: MessageEvent<SqlRequest>) => {
  try {
    const engine = await opened;
    const result = await ('select' in data ? engine.select(data.select) : engine.run(data.run));
    asker.postMessage({ result });
  } catch (error) {
    asker.postMessage({ error });
  }
});

import { listen } from './engine/http.ts';
import { Sandbox } from './sandbox.ts';

const { SANDBOX_PORT = '4300', SANDBOX_RULES = '{}', SANDBOX_PHOTOSTATUS } = process.env;

const sandbox = new Sandbox(`http://localhost:${SANDBOX_PORT}`);
Object.assign(sandbox.rules, JSON.parse(SANDBOX_RULES));
sandbox.files.photostatus = ([1, 2] as const).find((status) => status === Number(SANDBOX_PHOTOSTATUS)) ?? 0;
listen(sandbox);

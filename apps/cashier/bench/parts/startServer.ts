import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';

const root = resolve(import.meta.dirname, '../../../..');

export interface LocalServer {
  url: string;
  /** The owner's account of the sample business. */
  owner: { email: string; password: string };
  /** The PIN of a person of the sample business, by a part of the name. */
  pinOf(name: string): string;
  stop(): Promise<void>;
}

/** The server as `npm start` runs it, at its first start: an empty folder becomes the sample business. */
export async function startServer(): Promise<LocalServer> {
  const folder = await mkdtemp(join(tmpdir(), 'meradin-'));
  const port = await freePort();
  const child = spawn(process.execPath, ['--import', 'tsx', 'apps/server/src/main.ts'], {
    cwd: root,
    env: { ...process.env, MERADIN_DATA: folder, MERADIN_PORT: `${port}`, MERADIN_HOST: '' },
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  const ended = once(child, 'close');
  const url = await new Promise<string>((started, failed) => {
    let output = '';
    const listen = (text: Buffer) => {
      output += text;
      const address = output.match(/^Meradin: (http:\S+)$/m)?.[1];
      if (address) started(address);
    };
    child.stdout.on('data', listen);
    child.stderr.on('data', listen);
    child.on('close', () => failed(new Error(`The server did not start:\n${output}`)));
  });
  const signIns = await readFile(join(folder, 'sign-in.txt'), 'utf8');
  const [, email = '', password = ''] = signIns.match(/with (\S+) and the password (\S+)/) ?? [];

  return {
    url,
    owner: { email, password },
    pinOf(name) {
      const pin = signIns.match(new RegExp(`^ +(\\d+) .*${name}`, 'm'))?.[1];
      if (!pin) throw new Error(`${name} is not in the sample business:\n${signIns}`);
      return pin;
    },
    async stop() {
      child.kill();
      await ended;
      await rm(folder, { recursive: true, force: true });
    },
  };
}

async function freePort(): Promise<number> {
  const probe = createServer().listen(0, '127.0.0.1');
  await once(probe, 'listening');
  const { port } = probe.address() as { port: number };
  probe.close();
  return port;
}

import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { type AddressInfo, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { keysOf } from './core/keys.ts';
import { Client } from './testing/client.ts';

let folder: string;
let running: ChildProcess[] = [];
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'meradin-'));
});
afterEach(() => {
  for (const child of running) child.kill('SIGKILL');
  running = [];
  rmSync(folder, { recursive: true });
});

/** At port 0 it takes one that is free. */
function run(port = 0, dataDir = folder) {
  const child = spawn(process.execPath, ['--import', 'tsx', 'src/main.ts'], {
    cwd: join(import.meta.dirname, '..'),
    env: { ...process.env, MERADIN_PORT: `${port}`, MERADIN_DATA: dataDir },
  });
  running.push(child);
  let output = '';
  const ended = new Promise<number | null>((resolve) => child.on('exit', resolve));
  const says = (text: RegExp) =>
    new Promise<string>((resolve) => {
      child.on('close', () => resolve(output));
      for (const stream of [child.stdout, child.stderr]) {
        stream.on('data', (piece) => {
          output += piece;
          if (text.test(output)) resolve(output);
        });
      }
    });
  return { ended, says, stop: () => child.kill('SIGTERM') };
}

const STARTED = /^Meradin: (http\S+)\n/m;

test('begins with a business whose secrets stand in one private file', async () => {
  const server = run();
  const output = await server.says(STARTED);
  const file = join(folder, 'sign-in.txt');
  const [, email, password] = /with (\S+) and the password (\S+)/.exec(readFileSync(file, 'utf8'))!;
  expect(output).toContain(password);
  const owner = await new Client(STARTED.exec(output)![1]!).post('/v1/auth/login', { email, password });
  expect(owner.body.user.display_name).toBe('Hendra Wijaya');

  server.stop();
  expect(await server.ended).toBe(0);
  for (const name of ['sign-in.txt', 'keys.json', 'meradin.db'])
    expect(statSync(join(folder, name)).mode & 0o777).toBe(0o600);
  for (const name of readdirSync(folder).filter((each) => each !== 'sign-in.txt')) {
    const content = readFileSync(join(folder, name), 'latin1');
    for (const secret of [password!, owner.body.token]) expect(content).not.toContain(secret);
  }

  const again = await run().says(STARTED);
  expect(again).not.toContain('password');
  const inboxIn = (text: string) => /\S+inbox\?key=\S+/.exec(text)![0];
  expect(inboxIn(again)).not.toBe(inboxIn(output));
});

test('says in one sentence why it cannot start', async () => {
  const other = createServer();
  await once(other.listen(0, '127.0.0.1'), 'listening');
  const { port } = other.address() as AddressInfo;
  const late = run(port);
  expect(await late.says(/\n/)).toBe(
    `Port ${port} is in use. Stop what runs there, or choose another port with MERADIN_PORT.\n`,
  );
  expect(await late.ended).toBe(1);
  other.close();

  const damagedDir = join(folder, 'damaged');
  mkdirSync(damagedDir);
  keysOf(damagedDir);
  writeFileSync(join(damagedDir, 'meradin.db'), 'not a data file '.repeat(100));
  const damaged = run(0, damagedDir);
  expect(await damaged.says(/\n/)).toMatch(/^The data in .+ can't be opened: file is not a database\n$/);
  expect(await damaged.ended).toBe(1);
});

import { type ChildProcess, spawn } from 'node:child_process';
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:net';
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

function run(port: number, dataDir = folder) {
  const child = spawn(process.execPath, ['--import', 'tsx', 'src/main.ts'], {
    cwd: join(import.meta.dirname, '..'),
    env: { ...process.env, MERADIN_PORT: `${port}`, MERADIN_DATA: dataDir },
  });
  running.push(child);
  let output = '';
  const ended = new Promise<number | null>((resolve) => child.on('exit', resolve));
  const says = (text: string) =>
    new Promise<string>((resolve) => {
      for (const stream of [child.stdout, child.stderr]) {
        stream.on('data', (piece) => {
          output += piece;
          if (output.includes(text)) resolve(output);
        });
      }
    });
  return { ended, says, stop: () => child.kill('SIGTERM') };
}

const freePort = () =>
  new Promise<number>((resolve) => {
    const probe = createServer().listen(0, '127.0.0.1', () => {
      const { port } = probe.address() as { port: number };
      probe.close(() => resolve(port));
    });
  });

test('begins with a business whose secrets stand in one private file', async () => {
  const port = await freePort();
  const server = run(port);
  const output = await server.says('Meradin: http');
  const file = join(folder, 'sign-in.txt');
  const [, email, password] = /with (\S+) and the password (\S+)/.exec(readFileSync(file, 'utf8'))!;
  expect(output).toContain(password);
  const owner = await new Client(`http://127.0.0.1:${port}`).post('/v1/auth/login', { email, password });
  expect(owner.body.user.display_name).toBe('Hendra Wijaya');

  server.stop();
  expect(await server.ended).toBe(0);
  for (const name of ['sign-in.txt', 'keys.json', 'meradin.db'])
    expect(statSync(join(folder, name)).mode & 0o777).toBe(0o600);
  for (const name of readdirSync(folder).filter((each) => each !== 'sign-in.txt')) {
    const content = readFileSync(join(folder, name), 'latin1');
    for (const secret of [password!, owner.body.token]) expect(content).not.toContain(secret);
  }

  const again = run(port);
  expect(await again.says('Meradin: http')).not.toContain('password');
});

test('says in one sentence why it cannot start', async () => {
  const port = await freePort();
  const other = createServer().listen(port, '127.0.0.1');
  const late = run(port);
  expect(await late.says('\n')).toBe(
    `Port ${port} is in use. Stop what runs there, or choose another port with MERADIN_PORT.\n`,
  );
  expect(await late.ended).toBe(1);
  other.close();

  const damagedDir = join(folder, 'damaged');
  mkdirSync(damagedDir);
  keysOf(damagedDir);
  writeFileSync(join(damagedDir, 'meradin.db'), 'not a data file '.repeat(100));
  const damaged = run(port, damagedDir);
  expect(await damaged.says('\n')).toMatch(/^The data in .+ can't be opened: file is not a database\n$/);
  expect(await damaged.ended).toBe(1);
});

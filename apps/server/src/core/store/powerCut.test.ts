/*
 * Runs a server and single stores on real files, with fs.fsync replaced by a mock that ends a wait
 * after 3 ms, or when goOn is called. At each end the mock puts the log as it was at the start of
 * that wait into `kept`, which stands for what the disk surely has. The tests compare this with
 * what was answered, look at what gets out while the disk hangs, and let one wait fail. Server,
 * shop and log are shared by all tests, so the jars of one are still there in the next.
 */
import fs, { copyFileSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { syncBuiltinESMExports } from 'node:module';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { DatabaseSync } from '@photostructure/sqlite';
import Type from 'typebox';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { type Outside, startOutside } from '../../testing/outside.ts';
import { startTestServer, type TestBusiness, type TestServer } from '../../testing/startTestServer.ts';
import { refuse } from '../refusal.ts';
import { resource } from '../resource.ts';
import { Store } from './store.ts';
import { table } from './table.ts';

const jars = table('sold_jars', Type.Object({ id: Type.String(), size: Type.Integer() }));
const who = { everybody: 'A test.' };
const jarRoutes = resource('jars', (route) => {
  // Refuses a size that is already there, so each sale in these tests needs a size of its own, and
  // a refusal tells that the earlier jar exists.
  route.post('/v1/jars', { who, body: Type.Object({ size: Type.Integer() }) }, ({ db, body, publish }) => {
    if (db.first(jars, { size: body.size })) refuse(409, 'already_done' as never);
    publish(null, { kind: 'drawer_changed' });
    return db.insert(jars, body);
  });
  route.get('/v1/jars', { who }, ({ db }) => ({ jars: db.list(jars) }));
  // A question that also writes, so its answer has to wait for the disk like that of a sale.
  route.get('/v1/jars/counted', { who }, ({ db }) => db.insert(jars, { size: 0 }));
});

const folder = mkdtempSync(join(tmpdir(), 'power-'));
const log = join(folder, 'meradin.db-wal');
let outside: Outside;
let server: TestServer;
let shop: TestBusiness;

/** What a power cut would leave of the log: as it was when the last wait that ended had begun. */
let kept: Buffer;
/** Waits for a disk that hangs, until it goes on. */
let hanging: (() => void)[] | undefined;
/**
 * Empties `hanging` before it calls the ends: a wait that starts from within one of them then gets
 * the timer, and doesn't join a list that nobody goes through again.
 */
const goOn = () => {
  const ends = hanging ?? [];
  hanging = undefined;
  for (const end of ends) end();
};

beforeAll(async () => {
  outside = await startOutside();
  server = await startTestServer({
    dataDir: folder,
    resources: [jarRoutes],
    connections: outside.settings,
    settings: { url: 'https://melati.example' },
  });
  shop = await server.business({ isReal: true });
  // Only the log is looked at.
  server.store.statement('PRAGMA wal_autocheckpoint = 0').get();
  // Moves everything up to here into the main file and empties the log. What the tests sell is
  // then in the log alone, and a copy of the main file fits each log that was kept.
  server.store.statement('PRAGMA wal_checkpoint(TRUNCATE)').get();
  await server.store.onDisk();
});
beforeEach(() => {
  kept = readFileSync(log);
  vi.spyOn(fs, 'fsync').mockImplementation((handle, done) => {
    expect(fs.fstatSync(handle).ino).toBe(fs.statSync(log).ino);
    // Read at the start of the wait, not at its end: what is written in between is not covered by
    // it.
    const asked = readFileSync(log);
    const end = () => {
      kept = asked;
      done(null);
    };
    if (hanging) hanging.push(end);
    else setTimeout(end, 3);
  });
  // Brings the mock to modules that import fsync by name; without this they would go on calling
  // the real one.
  syncBuiltinESMExports();
});
afterEach(() => {
  // Lets go of waits that a failed test left hanging, so that closing the server doesn't get stuck
  // on them.
  goOn();
  vi.mocked(fs.fsync).mockRestore();
  syncBuiltinESMExports();
});
afterAll(async () => {
  await server.close();
  await outside.close();
  rmSync(folder, { recursive: true });
});

test('what was answered survives a power cut, however many write at once', async () => {
  const answered: { id: string; left: Buffer }[] = [];
  const sell = async (till: number) => {
    // Till 0 sells 0, 6, … 54 and till 5 sells 5, 11, … 59, so the six never share a size. The 100
    // on top keeps them away from the sizes 0 and 7 of the next test.
    for (let size = till; size < 60; size += 6) {
      const { id } = (await shop.owner.post('/v1/jars', { size: size + 100 })).body;
      answered.push({ id, left: kept });
    }
  };
  await Promise.all([0, 1, 2, 3, 4, 5].map(sell));

  const cut = join(folder, 'cut');
  // Answers after the same wait hold the same Buffer object, so there is one cut for each wait and
  // not for each answer.
  for (const left of new Set(answered.map((each) => each.left))) {
    mkdirSync(cut);
    copyFileSync(join(folder, 'meradin.db'), join(cut, 'meradin.db'));
    writeFileSync(join(cut, 'meradin.db-wal'), left);
    const data = new DatabaseSync(join(cut, 'meradin.db'));
    const found = data.prepare('SELECT id FROM sold_jars').all();
    data.close();
    const expected = answered.filter((each) => each.left === left).map(({ id }) => id);
    // More jars than expected may be found: the log can hold writes whose answers came only after
    // a later wait.
    expect(found.map(({ id }: { id: string }) => id)).toEqual(expect.arrayContaining(expected));
    rmSync(cut, { recursive: true });
  }
});

test('nobody outside hears of a write before the disk has it, and others’ questions don’t wait', async () => {
  const heard: string[] = [];
  const other = await shop.staff('cashier');
  hanging = [];
  const stop = server.events.subscribe(() => heard.push('news'));
  const note = (what: string) => (answer: { status: number }) => void heard.push(`${what} ${answer.status}`);
  // The same client_event_id makes the second sale a repetition, answered 200 like the first. The
  // one without it runs into the taken size and gets 409.
  const jar = { size: 7, client_event_id: 'once' };
  const all: Promise<void>[] = [shop.owner.post('/v1/jars', jar).then(note('sold'))];
  // The first sale has to be waiting for the disk before the others come, or they would not meet a
  // write that is still at risk.
  await vi.waitFor(() => expect(hanging).toHaveLength(1));
  all.push(
    shop.owner.post('/v1/jars', jar).then(note('sold again')),
    shop.owner.post('/v1/jars', { size: 7 }).then(note('refused')),
    shop.owner.get('/v1/jars').then(note('looked for it')),
    shop.owner.get('/v1/jars/counted').then(note('asked and written')),
    server.messages.sender.send({ channel: 'whatsapp', to: '+62812', text: 'Kode' }),
  );
  await vi.waitFor(() => expect(shop.db.first(jars, { size: 0 })).toBeDefined());
  // The cashier has written nothing and is answered while the disk hangs, even with the new jar in
  // the list. The owner's same question is held back until goOn.
  expect((await other.get('/v1/jars')).body.jars).toContainEqual(expect.objectContaining({ size: 7 }));
  expect([heard, outside.chats]).toEqual([[], []]);

  goOn();
  await Promise.all(all);
  stop();
  expect(heard.sort()).toEqual([
    'asked and written 200',
    'looked for it 200',
    'news',
    'refused 409',
    'sold 200',
    'sold again 200',
  ]);
  expect(outside.chats).toHaveLength(1);
});

test('a disk that reports an error ends the program, and the next one writes anew what may be lost', async () => {
  const file = join(folder, 'broken.db');
  const store = new Store(file);
  store.business('a').insert(jars, { id: 'lost', size: 1 });
  const ended = new Promise((end) => {
    // Stands in for the shared mock for one call, as that one accepts only the server's log. The
    // store's callback throws on the error, which would end a program; here it is caught and
    // looked at.
    vi.mocked(fs.fsync).mockImplementationOnce((_, done) => {
      try {
        done(new Error('EIO'));
      } catch (error) {
        end(error);
      }
    });
  });
  let isTold = false;
  void store.onDisk()!.then(() => {
    isTold = true;
  });
  expect(String(await ended)).toContain('EIO');
  // Gives callbacks of settled promises their turn first; otherwise `isTold` would be false even
  // if onDisk had resolved.
  await new Promise(setImmediate);
  expect(isTold).toBe(false);

  // The system shows what it has not kept, and calls its log safe.
  const next = join(folder, 'next.db');
  for (const part of ['', '-wal']) copyFileSync(file + part, next + part);
  const started = new Store(next);
  // Copied without its log, so the jar can be found only if opening the store has moved it into
  // the main file.
  const alone = join(folder, 'alone.db');
  copyFileSync(next, alone);
  const data = new DatabaseSync(alone);
  expect(data.prepare('SELECT id FROM sold_jars').all()).toEqual([{ id: 'lost' }]);
  data.close();
  started.close();
  store.close();
});

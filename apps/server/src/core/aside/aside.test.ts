import { spawn } from 'node:child_process';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Aside, type Question } from './aside.ts';

/** Says what it has been asked so far. "die" ends it, "hang" takes for ever. */
const READER = `
  const seen = [];
  process.on('message', ({ route }) => {
    seen.push(route);
    if (route === 'die') process.exit(1);
    if (route === 'hang') for (;;);
    if (route === 'none') return process.send({ kind: 'refused', status: 404, code: 'not_found', details: {} });
    process.send({ kind: 'read', bytes: new TextEncoder().encode(seen.join(' ')), asked: [] });
  });
  process.send('ready');`;

let aside: Aside;
const begin = vi.fn(() =>
  spawn(process.execPath, ['-e', READER], {
    stdio: ['ignore', 'inherit', 'inherit', 'ipc'],
    serialization: 'advanced',
  }),
);
beforeEach(() => {
  begin.mockClear();
  aside = new Aside(begin, () => {});
});
afterEach(() => aside.close());

const stays = () => {};
const ask = (route: string, onLeave: (gone: () => void) => void = stays) =>
  aside.ask({ route, now: new Date().toISOString() } as Question, onLeave).then(
    ({ bytes }) => new TextDecoder().decode(bytes),
    (refusal) => refusal.code,
  );

test('reads one after the other, for equal questions once, and for nobody who has left', async () => {
  let leave = () => {};
  const answers = ['a', 'b', 'b', 'none'].map((route) => ask(route));
  const left = ask('c', (gone) => {
    leave = gone;
  });
  leave();
  expect(await Promise.all([...answers, left, ask('d')])).toEqual([
    'a',
    'a b',
    'a b',
    'not_found',
    'reports_busy',
    'a b none d',
  ]);
  expect(begin).toHaveBeenCalledOnce();
});

test('whoever waits when the reader dies hears that it is busy, and the next try works', async () => {
  expect(await Promise.all([ask('a'), ask('die'), ask('b')])).toEqual(['a', 'reports_busy', 'reports_busy']);
  expect(await ask('b')).toBe('b');
});

test('a reader that takes long to load is waited for, though whoever asked hears that it is busy', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const early = ask('early');
  vi.advanceTimersByTime(30_000);
  vi.useRealTimers();
  expect(await early).toBe('reports_busy');
  expect(await ask('later')).toBe('later');
  expect(begin).toHaveBeenCalledOnce();
});

test('a reader that can’t be begun, such as for lack of memory, is begun anew for the next question', async () => {
  const options = { stdio: ['ignore', 'inherit', 'inherit', 'ipc'], serialization: 'advanced' } as const;
  begin.mockImplementationOnce(() => spawn('/nowhere/node', [], { ...options, stdio: [...options.stdio] }));
  expect(await ask('a')).toBe('reports_busy');
  expect(await ask('b')).toBe('b');
});

test('takes no more than it can answer, and gives up what takes too long', async () => {
  await ask('first');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const hanging = ask('hang');
  const waiting = Array.from({ length: 20 }, (_, at) => ask(`${at}`));
  expect(await ask('one more')).toBe('reports_busy');
  vi.advanceTimersByTime(30_000);
  vi.useRealTimers();
  expect(await Promise.all([hanging, ...waiting])).toEqual(Array(21).fill('reports_busy'));
  expect(await ask('later')).toBe('later');
});

/*
 * Replays stored queue entries, one per line of a fixture, through the real drain and compares the
 * request that reaches fetch with the one recorded beside it. A last test demands a row for every
 * kind that makes a request.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeEach, expect, test, vi } from 'vitest';
import { startOutbox } from '../outbox.fixture';
import type { OutboxEntry } from '../queue/entry';
import { kinds } from '../queue/kinds';

interface Kept {
  stored: OutboxEntry;
  sent: { method: string; path: string; key: string; override?: string; body?: object };
}

/**
 * What tills of the first version have stored, and what went out for it. Shops update with such queues: a new kind of write
 * gets a row, and none is ever changed.
 */
const kept = readFileSync(join(import.meta.dirname, 'storedBefore.jsonl'), 'utf8')
  .trim()
  .split('\n')
  .map((line): Kept => JSON.parse(line));

const SERVER = 'http://server.test';
const send = vi.fn<typeof fetch>();
let till: Awaited<ReturnType<typeof startOutbox>> & typeof import('../drain');
// Only the date is faked, so timers and promises still run. Each request is answered with 503: the
// tests look at what goes out, not at what becomes of it. The modules are loaded once, after the
// address and fetch have been replaced.
beforeEach(async () => {
  vi.stubEnv('EXPO_PUBLIC_API_URL', SERVER);
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-20T05:00:00.000Z') });
  send.mockReset().mockImplementation(async () => new Response('{}', { status: 503 }));
  vi.stubGlobal('fetch', send);
  till ??= { ...(await startOutbox()), ...(await import('../drain')) };
  till.setActiveTenant('tenant-1');
  (await import('../../http/tokens')).setToken('bearer');
  till.slots.roundPrinting = () => ({ kitchen_till_prints: true });
});

test.each(kept)(
  '$stored.kind ($stored.queueSeq) goes out as before, and proves who wrote it',
  async (row) => {
    const { sealText } = await import('../queue/seal');
    // The author's token differs from the one of the signed-in session, 'bearer', so the last
    // check can tell which of them was sent.
    const stored = { ...row.stored, authorToken: await sealText('their bearer') };
    till.editLists(() => ({ queue: [stored], quarantine: [] }));
    await till.drain({ sendWhileOffline: true });
    const [url, { method, headers, body } = {}] = send.mock.calls[0]!;
    const sent = headers as Record<string, string>;
    // Override and body are added only if present, so a row without them also demands that none
    // was sent.
    expect({
      method,
      path: String(url).replace(SERVER, ''),
      key: sent['Idempotency-Key'],
      ...(sent['X-Manager-Override'] && { override: sent['X-Manager-Override'] }),
      ...(body && { body: JSON.parse(String(body)) }),
    }).toEqual(row.sent);
    expect(sent['X-Queued-By']).toBe('their bearer');
  },
);

test('no kind is left out', () => {
  // Kinds without a request drop out here, as nothing is sent for them that a row could record.
  const sent = Object.entries(kinds).flatMap(([kind, { request }]) => (request ? kind : []));
  expect(sent.filter((kind) => !kept.some(({ stored }) => stored.kind === kind))).toEqual([]);
});

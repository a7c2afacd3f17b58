import { beforeEach, expect, test, vi } from 'vitest';
import { aSaleBody } from '../bodies.fixture';
import type { NewOutboxEntry } from './entry';

let seal: typeof import('./seal');
beforeEach(async () => {
  vi.restoreAllMocks();
  vi.resetModules();
  seal = await import('./seal');
});

const enqueuedAt = '2026-07-01T03:00:00.000Z';
const writes: [NewOutboxEntry, string[]][] = [
  [
    {
      kind: 'createStaff',
      clientEventId: 'a',
      enqueuedAt,
      localUserId: 'staff-local-1',
      body: { displayName: 'Sari', role: 'cashier', pin: '"4821\\' },
    },
    ['"4821\\'],
  ],
  [
    {
      kind: 'splitCancel',
      clientEventId: 'b',
      enqueuedAt,
      orderItemId: 'item-1',
      cancelQty: 1,
      overrideToken: 'token-b',
      overrideExpiresAt: enqueuedAt,
    },
    ['token-b'],
  ],
  [
    {
      kind: 'sale',
      clientEventId: 'c',
      enqueuedAt,
      body: aSaleBody('c', { discount_approval: { override_token: 'token-c' } }),
    },
    ['token-c'],
  ],
];

test.each(writes)(
  'a credential is readable only in the request that carries it',
  async (write, credentials) => {
    const text = JSON.stringify(await seal.sealCredentials(write));
    for (const credential of credentials) expect(text).not.toContain(JSON.stringify(credential).slice(1, -1));

    // The next start has the same key.
    vi.resetModules();
    const { openSeals } = await import('./seal');
    expect(JSON.parse(await openSeals(text))).toEqual(write);
  },
);

test('without a safe place for the key nothing is sealed, and nothing goes out in the clear', async () => {
  vi.resetModules();
  vi.spyOn((await import('../../../platform/storage/secureStore')).secureStore, 'get').mockRejectedValue(
    new Error('locked'),
  );
  const { sealCredentials } = await import('./seal');
  await expect(sealCredentials(writes[0]![0])).rejects.toThrow('locked');
});

test('a text that only looks sealed goes out as it is', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const note = 'Bearer sealed.v1:bm90IHNlYWxlZCBieSB0aGlzIHRpbGw=';
  expect(await seal.openSeals(note)).toBe(note);
});

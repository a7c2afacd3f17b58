/*
 * Checks that ids made on the device are told from all other texts, and that swapping one for the
 * server's id touches just the entries that name it. The swap compares whole texts, so the data
 * holds near misses: a longer id with the same beginning, and the id inside a sentence.
 */
import { expect, test } from 'vitest';
import { aCloseBody } from '../bodies.fixture';
import type { EntryOf, OutboxEntry } from '../queue/entry';
import { isPlaceholderId, placeholdersIn, rewriteSubsequent } from './placeholders';

// The prefix alone isn't enough: the rest must be free of spaces, so a note that begins with
// "local:" doesn't count.
test.each([
  ['sale-local-e1', true],
  ['tab-local-e1', true],
  ['cust-local-e1', true],
  ['shift-local-e1', true],
  ['staff-local-e1', true],
  ['bslot-local-e1', true],
  ['bopt-local-e1', true],
  ['local:e1', true],
  ['local:e1:2', true],
  ['3f0c2b9e-6a55-4a0e-9a3b-5b8f5f6d3c11', false],
  ['local: bought at the market', false],
  ['', false],
  [undefined, false],
])('tells whether "%s" was made on the device', (id, expected) => {
  expect(isPlaceholderId(id)).toBe(expected);
});

const common = { enqueuedAt: '2026-07-01T03:00:00.000Z' };

test('an id is replaced at any depth, and entries that lack it stay the same objects', () => {
  const named: EntryOf<'closeAndPay'> = {
    ...common,
    kind: 'closeAndPay',
    clientEventId: 'close',
    localOrderId: 'tab-local-1',
    body: aCloseBody('close', {
      split: {
        parent_id: 'tab-local-1',
        client_event_id: 'for tab-local-1',
        lines: ['tab-local-1', 'tab-local-10'].map((order_item_id) => ({ order_item_id, units: 1 })),
      },
    }),
  };
  // Its id begins with 'tab-local-1' but is another one, so the entry must come back as the same
  // object.
  const other: OutboxEntry = {
    ...common,
    kind: 'fireCourse',
    clientEventId: 'fire',
    localOrderId: 'tab-local-10',
    courseNo: 2,
  };
  const list: OutboxEntry[] = [other, named];

  expect(rewriteSubsequent(list, 'tab-local-1', 'order-1')).toBe(1);

  expect(list[0]).toBe(other);
  expect(list[1]).toEqual({
    ...named,
    localOrderId: 'order-1',
    body: {
      ...named.body,
      split: {
        parent_id: 'order-1',
        client_event_id: 'for tab-local-1',
        lines: ['order-1', 'tab-local-10'].map((order_item_id) => ({ order_item_id, units: 1 })),
      },
    },
  });
  // The entry was replaced in the list, not edited, so the ids remembered for the old object can't
  // be mistaken for those of the new one.
  expect(named.localOrderId).toBe('tab-local-1');
  expect(placeholdersIn(list[1] as OutboxEntry)).toEqual(['tab-local-10']);
});

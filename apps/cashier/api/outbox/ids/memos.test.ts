/*
 * Checks which memo goes first once a cap is passed, and which news is ignored. The module is
 * imported once for the whole file, so its maps carry over from test to test, and each test uses
 * names of its own.
 */
import { expect, test, vi } from 'vitest';
import {
  clearOrderTables,
  lastSentAt,
  noteAcked,
  noteOrderTable,
  orderTableOf,
  recordLastSent,
  subscribeAcked,
  subscribeLastSent,
  wasAcked,
} from './memos';

// Noting 'first' again doesn't move it in the Map, so the 501st id pushes it out and 'second'
// stays.
test('remembers the last 500 deliveries, whatever a listener does', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const heard: string[] = [];
  subscribeAcked(() => {
    throw new Error('a screen is gone');
  });
  subscribeAcked((id) => heard.push(id));
  noteAcked('first');
  noteAcked('second');
  noteAcked('first');
  for (let each = 0; each < 499; each++) noteAcked(`sale-${each}`);
  expect([wasAcked('first'), wasAcked('second'), heard.length]).toEqual([false, true, 502]);
});

// 5,000,000 - 1000 is more than an hour in milliseconds, so the earlier time is taken; 2000 - 1000
// is less, so it is ignored.
test.each([
  ['older news', 2000, 1000, 2000],
  ['newer news', 2000, 3000, 3000],
  ['a clock that was set back', 5_000_000, 1000, 1000],
  ['no time', 2000, Number.NaN, 2000],
])('a business was last sent for: %s', (name, stored, at, expected) => {
  recordLastSent(name, stored);
  const changed = vi.fn();
  const end = subscribeLastSent(changed);
  recordLastSent(name, at);
  end();
  expect(lastSentAt(name)).toBe(expected);
  expect(changed).toHaveBeenCalledTimes(expected === stored ? 0 : 1);
});

test('eight businesses have a last time', () => {
  for (let each = 1; each <= 8; each++) recordLastSent(`tenant-${each}`, 10_000_000 + each);
  // Ninth by time, so it is cut at once; 'latest' then pushes out tenant-1.
  recordLastSent('too old', 9_000_000);
  recordLastSent('latest', 11_000_000);
  expect(['too old', 'tenant-1', 'tenant-2', 'latest'].map(lastSentAt)).toEqual([
    null,
    null,
    10_000_002,
    11_000_000,
  ]);
});

test('512 bills have a last table', () => {
  noteOrderTable('order-0', 'table-1');
  noteOrderTable('order-1', 'table-1');
  // Noting a bill again moves it to the end, which leaves order-1 the oldest when the 513th comes.
  noteOrderTable('order-0', 'table-2');
  noteOrderTable('order-0', '');
  for (let each = 2; each <= 512; each++) noteOrderTable(`order-${each}`, 'table-3');
  expect(['order-0', 'order-1', 'order-2'].map(orderTableOf)).toEqual(['table-2', '', 'table-3']);
  clearOrderTables();
  expect(orderTableOf('order-2')).toBe('');
});

/*
 * Checks what a deletion takes along, how the sheet names it and where it stops. The entries are
 * plain objects and cancel is a local function, so no queue or server is needed.
 */
import { expect, test } from 'vitest';
import type { EntryOf, OutboxEntry } from '../api/outbox/queue/entry';
import { translate } from '../i18n/translate';
import { deleteOne, deleteSheetCopy, deleteTargetFor } from './deleteTarget';
import { aCoffeeSale, hoursAgo } from './entries.fixture';

const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);
const expense = {
  kind: 'expense',
  clientEventId: 'ice',
  enqueuedAt: hoursAgo(1),
  note: 'Es batu',
  amountMinor: 30_000,
} as EntryOf<'expense'>;
/**
 * Its own id differs from that of the expense; the link between them is target.clientEventId.
 */
const photo = {
  kind: 'receiptPhoto',
  clientEventId: 'photo',
  enqueuedAt: hoursAgo(1),
  target: { clientEventId: 'ice' },
} as EntryOf<'receiptPhoto'>;
const sameId: OutboxEntry = { ...expense, kind: 'feedback' } as never;

test('an entry goes with what belongs to it, and the sheet names it all', () => {
  // The entry itself comes first although it is third in the list, and isn't repeated. The sale
  // has another id and stays out.
  const target = deleteTargetFor(expense, [aCoffeeSale(), photo, expense, sameId]);
  expect(target.entries).toEqual([expense, photo, sameId]);
  const copy = deleteSheetCopy(deleteTargetFor(expense, [photo]), t);
  expect(copy.subtitle).toBe('Pengeluaran · Es batu + Foto nota · Rp 30.000');
});

test('what was sent meanwhile ends the deletion', async () => {
  const gone: string[] = [];
  const cancel = async ({ clientEventId }: OutboxEntry) => {
    if (clientEventId === 'photo') return false;
    gone.push(clientEventId);
    return true;
  };
  // The expense goes, the photo answers false and ends the loop at 1. The sale after it isn't
  // tried, so gone holds just 'ice'.
  expect(await deleteOne({ kind: 'one', entries: [expense, photo, aCoffeeSale()] }, cancel)).toBe(1);
  expect(gone).toEqual(['ice']);
});

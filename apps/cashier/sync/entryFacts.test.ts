/*
 * Checks how stored entries become the titles, amounts and rows that a person reads. Ids are
 * resolved through one small table of names, and an id missing from it gives null, like a record
 * that the device no longer knows. Many entries are incomplete and cast to their type, which works
 * because entryFacts checks the fields it reads from the body.
 */
import { expect, test } from 'vitest';
import { aLine, anOrder } from '../../server/src/testing/bills';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { translate } from '../i18n/translate';
import { aCoffeeSale, hoursAgo } from './entries.fixture';
import { contentLine, type EntryLook, entryFacts, factRows, lineList } from './entryFacts';

const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);
const names: Record<string, string> = { latte: 'Kafe Latte', croissant: 'Croissant', rani: 'Rani', t5: '5' };
const nameOf = (id: string) => names[id] ?? null;
const look: EntryLook = { tableCode: nameOf, itemName: nameOf, staffName: nameOf };
/**
 * String stands in for the time format, so a time shows as plain milliseconds and no time zone
 * matters. Two rows can carry the order number's label, and fromEntries would keep the last; a
 * sale without a billName yields only one of them.
 */
const rowsOf = (entry: OutboxEntry) =>
  Object.fromEntries(
    factRows(entryFacts(entry, look, t), t, String).map(({ label, value }) => [label, value]),
  );

test('a sale reads as the person who made it would tell it', () => {
  const facts = entryFacts(aCoffeeSale(), look, t);
  expect(facts).toMatchObject({ title: 'Penjualan · Bawa pulang', amountMinor: 82_000, itemCount: 3 });
  // The rest counts lines, not pieces: two lines, one shown, one more, although itemCount is 2 + 1
  // = 3.
  expect(contentLine(facts, t)).toBe('2× Kafe Latte +1 lagi');
  expect(rowsOf(aCoffeeSale())).toEqual({
    Dibuat: String(Date.parse(hoursAgo(1))),
    Kasir: 'Rani',
    Isi: '2× Kafe Latte\n1× Croissant',
    'Dibayar dengan': 'Tunai',
    'No. struk': 'OFFLINE-0007',
    'No. pesanan': 'Diberikan setelah terkirim',
  });
});

// The unknown table resolves to null, so the title falls back to the way of serving. An explicit
// undefined overrides the fixture's 'takeaway', and the empty part is filtered out together with
// its separator.
test.each<[what: string, body: object, title: string]>([
  ['a table', { table_id: 't5', fulfillment_type: 'dine_in' }, 'Penjualan · Meja 5'],
  [
    'a table that the device no longer knows',
    { table_id: 'x', fulfillment_type: 'dine_in' },
    'Penjualan · Makan di sini',
  ],
  ['no place', { fulfillment_type: undefined }, 'Penjualan'],
])('the title names %s', (_what, body, title) => {
  expect(entryFacts(aCoffeeSale({ body }), look, t).title).toBe(title);
});

test('counts the items when one of them has lost its name, and names each way to pay once', () => {
  // The fixture's single payment is still in the body, but a filled payments list wins over it.
  // The second 'cash' disappears in the Set, which keeps the order of first appearance.
  const payments = ['cash', 'qris', 'cash'].map((method) => ({ method, amount: 1 }));
  // One line without a name makes lineNames null for the whole sale, so the content falls back to
  // the count, 3 + 1 = 4.
  const lines = [
    aLine({ item_id: 'gone', open_name: undefined, quantity: 3 }),
    aLine({ item_id: 'latte', open_name: undefined }),
  ];
  const sale = aCoffeeSale({ body: { lines, payments } });
  expect(rowsOf(sale)).toMatchObject({ Isi: '4 item', 'Dibayar dengan': 'Tunai + QRIS' });
});

test('a long order names five lines', () => {
  // Seven names against a limit of five leave 7 - 5 = 2 for the last row.
  const lineNames = ['a', 'b', 'c', 'd', 'e', 'f', 'g'];
  const facts = { ...entryFacts(aCoffeeSale(), look, t), lineNames };
  expect(lineList(facts, t)).toEqual(['a', 'b', 'c', 'd', 'e', '+2 lagi']);
});

test('an order that waits says what its lines come to', () => {
  // 2 × 30,000 + 15,000 = 75,000, the amount expected of both entries.
  const lines = [aLine({ quantity: 2, unit_price_minor: 30_000 }), aLine({ unit_price_minor: 15_000 })];
  const about = { clientEventId: 'bill', enqueuedAt: hoursAgo(1), localOrderId: 'tab-local-1' };
  // An opened bill keeps its lines in the body, a later round at the top level of the entry; the
  // amount has to be found in either place.
  const bill = { ...about, kind: 'openTab', localOrderNumber: 'L1', body: anOrder('outlet-1', { lines }) };
  const round = { ...about, kind: 'addLines', lines };
  const amounts = [bill, round].map((entry) => entryFacts(entry as OutboxEntry, look, t).amountMinor);
  expect(amounts).toEqual([75_000, 75_000]);
});

test('a payout says who got how much', () => {
  const about = { kind: 'staffPayout', enqueuedAt: hoursAgo(1), name: 'Andi' };
  // The payout has no total of its own: 20,000 + 5,000 = 25,000.
  const payout = { ...about, commissionMinor: 20_000, tipsMinor: 5_000 } as OutboxEntry;
  expect(entryFacts(payout, look, t)).toMatchObject({
    title: expect.stringContaining('· Andi'),
    amountMinor: 25_000,
  });
});

test('an entry that an older version left half empty still reads', () => {
  // 'never' parses to NaN, which becomes null instead of reaching the time format. The missing
  // body is read as an empty record, and the unknown kind gets a general title.
  const old = { kind: 'gone', clientEventId: 'x', enqueuedAt: 'never' } as unknown as OutboxEntry;
  expect(entryFacts(old, look, t)).toMatchObject({
    title: 'Catatan lain',
    amountMinor: null,
    createdAtMs: null,
  });
});

// A table's code wins over the bill's number, which appears only when no table is known. A move
// needs both codes to show the arrow.
test.each<[title: string, entry: object]>([
  ['Tambahan pesanan · Meja 9', { kind: 'addLines', billName: { number: '1278', tableCode: '9' } }],
  ['Pembayaran sebagian · Pesanan 1277', { kind: 'partialPayment', billName: { number: '1277' } }],
  [
    'Pindah meja · Meja 2 → 10',
    { kind: 'moveTable', newTableCode: '10', billName: { number: '1', tableCode: '2' } },
  ],
  ['Tanda habis · Kafe Latte', { kind: 'itemTempOut', itemId: 'latte' }],
  ['Kas keluar · Es batu', { kind: 'tillMovement', movementType: 'pay_out', reason: 'Es batu' }],
])('%s', (title, entry) => {
  expect(entryFacts({ enqueuedAt: hoursAgo(1), ...entry } as OutboxEntry, look, t).title).toBe(title);
});

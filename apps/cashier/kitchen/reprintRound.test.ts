/*
 * Checks how a round from the server is printed again: how quantities are read, which ticket each
 * line goes to, and in which language dishes and options are named. The second test goes all the
 * way to the print queue and turns the bytes back into rows; the last stops at the round, before
 * anything is laid out.
 */
import { expect, test } from 'vitest';
import { linesFromBytes } from '../printer/escposPreview';
import { SIMULATED_PRINTERS } from '../printer/printerDevice';
import { getPrintJobs } from '../printer/queue';
import { setPrinterForStation } from '../printer/registry';
import { reprintRound, ticketQty, ticketRoundOf } from './reprintRound';

// Empty text is read as 0, and like zero, negative numbers and words it counts as one dish.
test.each([
  ['2', 2],
  ['0.5', 0.5],
  ['', 1],
  ['0', 1],
  ['-3', 1],
  ['dua', 1],
])('a quantity of %j counts as %d', (text, quantity) => {
  expect(ticketQty(text)).toBe(quantity);
});

test('each station gets its lines again, marked as a copy', () => {
  // Station '' alone is given a printer, yet the line for Bar still gets a ticket of its own.
  setPrinterForStation('', SIMULATED_PRINTERS[0]!);
  const drinks = { category_id: 'd', category_name_localized: { 'id-ID': 'Minuman' }, category_order: 2 };
  // The time is built from local parts, so the ticket reads 14.05 in whatever time zone the test
  // runs. Kue has an empty category and ends up under LAINNYA.
  const { jobCount } = reprintRound(
    {
      orderId: 'o1',
      orderNumber: '0042',
      openedAt: new Date(2026, 11, 23, 14, 5).toISOString(),
      lines: [
        { name: 'Es teh', quantity: '2', variant_name_localized: '{"id-ID":"Besar"}', ...drinks },
        { name: 'Kue', quantity: '1', category_id: '' },
        { name: 'Kopi', quantity: '1', kitchen_station: 'Bar', ...drinks },
      ],
    },
    { tableLabel: 'MEJA 4', copyLabel: 'SALINAN', ticketOrder: 'category', lang: 'ID' },
  );
  expect(jobCount).toBe(2);
  const tickets = getPrintJobs().map(({ payload }) => linesFromBytes(payload).map(({ text }) => text));
  expect(tickets).toEqual([
    [
      'SALINAN',
      'MEJA 4',
      '0042 · 14.05',
      '--------------------------------',
      '-- MINUMAN ---------------------',
      '2 x Es teh',
      '  Besar',
      '-- LAINNYA ---------------------',
      '1 x Kue',
      '--------------------------------',
    ],
    expect.arrayContaining(['SALINAN', '0042 · BAR · 14.05', '1 x Kopi']),
  ]);
});

test('a ticket names dishes and options in the language of the screen, as far as the menu does', () => {
  const { lines } = ticketRoundOf(
    {
      orderId: 'o1',
      orderNumber: '0042',
      openedAt: '2026-12-23T07:05:00Z',
      lines: [
        {
          name: 'Kafe Latte',
          name_localized: { 'id-ID': 'Kafe Latte', 'zh-CN': '拿铁' },
          quantity: '1',
          modifiers: ['2× Shot', 'Less ice'],
          modifier_lines: [
            { group: '', name: '2× Shot', times: 2, name_localized: { 'id-ID': 'Shot', 'zh-CN': '浓缩' } },
            { group: 'Es', name: 'Less ice', name_localized: { 'id-ID': 'Es sedikit' } },
          ],
        },
        { name: 'Kue Ibu', name_localized: { 'id-ID': 'Kue Ibu' }, quantity: '1' },
      ],
    },
    { tableLabel: 'MEJA 4', lang: '中' },
  );
  // 'Less ice' has an Indonesian name but no Chinese one, so it stays as the order has it. The
  // count of the first option is put before its Chinese name again.
  expect(lines).toMatchObject([
    { name: '拿铁', modifiers: ['2× 浓缩', 'Less ice'] },
    { name: 'Kue Ibu', modifiers: [] },
  ]);
});

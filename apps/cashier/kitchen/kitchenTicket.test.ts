/*
 * Checks the rows of text that a kitchen ticket puts on paper. rowsOf fills a round with defaults,
 * renders it to printer bytes at a chosen width and reads those bytes back as text, so the
 * expectations cover wrapping and indents as well as words. dishes cuts out the part between the
 * rules for tests that don't care about the head.
 */
import { beforeAll, describe, expect, test } from 'vitest';
import { ensureLangLoaded } from '../i18n/translate';
import { visualWidth } from '../printer/columns';
import { withPreviewNoRaster, withReceiptWidth } from '../printer/escpos';
import { linesFromBytes } from '../printer/escposPreview';
import { renderKitchenTicket } from './renderKitchenTicket';
import type { KitchenRound, KitchenTicketLine } from './ticket';

// Rendering here is synchronous and can't wait for texts, so the ones that the width test needs
// must be loaded first.
beforeAll(() => ensureLangLoaded('中'));

const aLine = (more: Partial<KitchenTicketLine> = {}): KitchenTicketLine => ({
  name: 'Latte',
  qty: 1,
  modifiers: [],
  note: '',
  ...more,
});

function rowsOf(lines: KitchenTicketLine[], more: Partial<KitchenRound> = {}, columns = 32): string[] {
  // The time is put together from local parts, where month 11 is December, so the expected 14.05
  // is the wall clock of wherever the tests run.
  const round: KitchenRound = {
    orderId: 'o1',
    orderNumber: '0042',
    tableLabel: 'MEJA 4',
    openedAt: new Date(2026, 11, 23, 14, 5).toISOString(),
    cashier: 'Sari',
    lines,
    lang: 'ID',
    ...more,
  };
  return withReceiptWidth(columns, () =>
    linesFromBytes(withPreviewNoRaster(() => renderKitchenTicket(round))).map(({ text }) => text),
  );
}

/** The rows between the two rules. */
const dishes = (...ticket: Parameters<typeof rowsOf>) => {
  const rows = rowsOf(...ticket);
  // A category heading has dashes too, but also letters, so it isn't taken for a rule and stays
  // among the dishes.
  const isRule = (row: string) => /^-+$/.test(row);
  return rows.slice(rows.findIndex(isRule) + 1, rows.findLastIndex(isRule));
};

test('a ticket says where to, how many of what, and what is special about it', () => {
  const lines = [
    aLine({ qty: 2, variant: 'Besar', modifiers: ['Extra shot'], note: 'less sugar' }),
    aLine({ name: 'Daging sapi', qty: 1.5, qtyUnitLabel: 'kg' }),
  ];
  expect(rowsOf(lines)).toEqual([
    'MEJA 4',
    '0042 · Sari · 14.05',
    '--------------------------------',
    '2 × Latte',
    '  Besar',
    '  + Extra shot',
    '  ! less sugar',
    '1,5 kg Daging sapi',
    '--------------------------------',
  ]);
  expect(rowsOf(lines, { tableLabel: 'Take-away', customerName: 'Dewi' }).slice(0, 4)).toEqual([
    '0042',
    'Take-away',
    'Dewi',
    'Sari · 14.05',
  ]);
  // In one row this would take 37 columns of the 32, so the time moves down whole instead of being
  // broken.
  expect(rowsOf(lines, { cashier: 'Sari Lestari Wulandari' }).slice(1, 3)).toEqual([
    '0042 · Sari Lestari Wulandari',
    '14.05',
  ]);
});

test('a cancel slip says what is still to be made, by whom and why', () => {
  const at = new Date(2026, 11, 23, 15, 10).toISOString();
  const cancel = { by: 'Budi', reason: 'Tamu berubah pikiran', at };
  // remainingQty is what stays, not what was ordered: one Latte is cancelled and two are still
  // made. Name and time come from the cancel, so Budi and 15.10 stand where Sari and 14.05 would.
  expect(rowsOf([aLine({ remainingQty: 2 })], { cancel })).toEqual([
    'BATAL',
    'MEJA 4',
    '0042 · Budi · 15.10',
    '--------------------------------',
    '1 × Latte',
    '  Tetap dibuat 2 ×',
    '--------------------------------',
    'Tamu berubah pikiran',
  ]);
});

describe('notes', () => {
  // Without an allergy, all that follows [Pesanan] is the order's note; with one, what stands
  // after the dash is the allergy. The plain note would need 33 columns, one too many, so susu
  // wraps to where the text began, four columns in.
  test.each([
    ['of a dish', 'tanpa es', false, ['  ! tanpa es']],
    ['about an allergy', 'kacang', true, ['  !! ALERGI: kacang']],
    ['of an allergy alone', '', true, ['  !! ALERGI']],
    ['for the order', '[Pesanan] cepat — susu', false, ['  ! Catatan pesanan: cepat —', '    susu']],
    [
      'for the order and an allergy',
      '[Pesanan] cepat — susu',
      true,
      ['  ! Catatan pesanan: cepat', '  !! ALERGI: susu'],
    ],
    ['for the order on a dish with an allergy', '[Pesanan]', true, ['  ! Catatan pesanan', '  !! ALERGI']],
  ])('%s', (_, note, allergy, rows) => {
    expect(dishes([aLine({ note, allergy })]).slice(1)).toEqual(rows);
  });

  test.each([32, 42, 48])('are never cut, on paper of %i columns', (columns) => {
    const lines = [aLine({ allergy: true, note: '花生过敏'.repeat(35), bundleParentName: '早餐套餐' })];
    const rows = rowsOf(lines, { lang: '中' }, columns);
    // 生 comes once in each repeat and not in the package's name, so 35 of them show that no repeat
    // lost it at a row's end. Joining the rows makes the count independent of where they break.
    expect(rows.join('').match(/生/g)).toHaveLength(35);
    expect(rows.filter((row) => visualWidth(row) > columns)).toEqual([]);
  });
});

test('packages of the same name are told apart', () => {
  const part = (name: string, bundleKey: string) =>
    aLine({ name, bundleParentName: 'Paket Pagi', bundleKey });
  // Only bundleKey differs between the two packages; the heading comes again where the key changes
  // from a to b.
  expect(dishes([part('Latte', 'a'), part('Croissant', 'a'), part('Latte', 'b')])).toEqual([
    '>> Paket Hemat: Paket Pagi',
    '  1 × Latte',
    '  1 × Croissant',
    '>> Paket Hemat: Paket Pagi',
    '  1 × Latte',
  ]);
});

describe('by menu category', () => {
  const drinks = { id: 'd', name: 'Minuman', order: 2 };
  const food = { id: 'f', name: 'Makanan berat untuk makan siang dan malam', order: 1 };
  const lines = [
    aLine({ category: drinks }),
    aLine({ name: 'Titipan', category: null }),
    aLine({ name: 'Soto', category: food }),
    aLine({ name: 'Es teh', category: drinks, bundleKey: 'a', bundleParentName: 'Paket' }),
    // Stays with its package, although it is food.
    aLine({ name: 'Nasi', category: food, bundleKey: 'a', bundleParentName: 'Paket' }),
  ];

  test('dishes stand under their headings, the rest last', () => {
    // Food has order 1 and so precedes drinks, which come first in the input. The long heading
    // breaks before SIANG, which would end at column 34, and dashes fill up its last row only.
    expect(dishes(lines, { ticketOrder: 'category' })).toEqual([
      '-- MAKANAN BERAT UNTUK MAKAN',
      '   SIANG DAN MALAM -------------',
      '1 × Soto',
      '-- MINUMAN ---------------------',
      '1 × Latte',
      '>> Paket Hemat: Paket',
      '  1 × Es teh',
      '  1 × Nasi',
      '-- LAINNYA ---------------------',
      '1 × Titipan',
    ]);
  });

  test('one category needs no heading, and no order was asked for', () => {
    expect(dishes([lines[0]!], { ticketOrder: 'category' })).toEqual(['1 × Latte']);
    expect(dishes(lines)[1]).toBe('1 × Titipan');
  });
});

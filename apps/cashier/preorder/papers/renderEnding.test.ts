/*
 * Checks the papers of ended orders from two sides: the first test reads the rendered bytes back
 * as text, line by line, and the second checks the sums alone, before any rendering.
 */
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import { expect, test } from 'vitest';
import { decodeEscpos } from '../../printer/escposPreview';
import type { TitipanSlip } from '../../titipan/papers/titipanSlip';
import { handoverSums } from './printEndings';
import { renderEnding } from './renderEnding';

test('whoever gets money back reads how much, and signs for it', () => {
  // Only the fields this paper needs, hence the cast through unknown.
  const slip = {
    shopName: 'Toko Serambi',
    place: [],
    notaNumber: 'PRE-A-7',
    customerName: 'Budi',
    phone: '0812',
    lines: [{ name: 'Payung Lipat', amount: 135_000, sub: '3 x 45.000' }],
  } as unknown as TitipanSlip;
  const bytes = renderEnding({
    title: 'DIBATALKAN',
    slips: [slip],
    facts: [['Alasan', 'Pelanggan batal']],
    sums: [
      ['Sudah dibayar', 67_500],
      ['Biaya batal', -25_000],
    ],
    main: ['KEMBALI', 42_500],
    notes: ['Masih menunggu: C-0003 Power Bank'],
    signed: 'Sudah saya terima',
  });
  // The gap between label and value becomes " | ", whatever its width.
  const lines = decodeEscpos(bytes).map(({ text }) => text.trim().replace(/ {2,}/g, ' | '));
  // Blank lines and dashed separators are filtered out; all other lines must match exactly and in
  // order. The note has 33 characters and breaks before "Bank", and the signature's underscores
  // stay because the filter drops only dashes.
  expect(lines.filter((line) => line && !/^-+$/.test(line))).toEqual([
    ...['Toko Serambi', 'DIBATALKAN', 'PRE-A-7', 'Budi | 0812', 'Alasan | Pelanggan batal'],
    ...['Payung Lipat | 135.000', '3 x 45.000', 'Sudah dibayar | 67.500', 'Biaya batal | -25.000'],
    ...[
      'KEMBALI | 42.500',
      'Masih menunggu: C-0003 Power',
      'Bank',
      'Sudah saya terima',
      '_'.repeat(24),
      '[CUT]',
    ],
  ]);
});

test('whoever fetches what is paid can add up the paper: prices, what was off, taxes, total', () => {
  const bill = { service_charge_total: 0, rounding_adjustment: 0 };
  // A row with one line, paid in full. What total has beyond price less discount has to come out
  // as taxes, since service and rounding are 0.
  const shirt = (price: number, discount: number, total: number) =>
    ({
      lines: [{ price_minor: price, line_subtotal: price }],
      bill: { ...bill, discount_total: discount },
      grand_total_minor: total,
      paid_minor: total,
    }) as unknown as TitipanRow;
  // The translation gives back its key, so the labels can be compared without any language.
  const sums = handoverSums([shirt(130_000, 8_387, 121_613), shirt(100_000, 0, 110_000)], (key) => key);
  // The first shirt is 130.000 - 8.387 = 121.613, without tax; the second is 100.000 + 10.000 =
  // 110.000. Together 230.000 - 8.387 + 10.000 = 231.613, and parts that are 0 have no line.
  expect(sums).toEqual([
    ['titipanHandover.off', -8_387],
    ['titipanHandover.taxes', 10_000],
    ['titipanHandover.total', 231_613],
    ['preorderSlip.paid', 231_613],
  ]);
});

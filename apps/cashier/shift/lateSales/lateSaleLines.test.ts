/*
 * Checks the Indonesian wording and the order of the late sale lines.
 */
import { expect, test } from 'vitest';
import { translate } from '../../i18n/translate';
import { lateSaleLines } from './lateSaleLines';

const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);
/**
 * Date counts months from 0, so 2 is March and the line reads 05/03.
 */
const when = new Date(2026, 2, 5, 21, 7).toISOString();
const late = {
  count: 1,
  total_minor: 28_000,
  cash_minor: 28_000,
  float_note_minor: 28_000,
  from: [{ count: 1, cashier_name: 'Sari', closed_at: when }],
};

test('says where late sales came from, and where others landed', () => {
  // "nanti" is no time and comes through as it was given.
  expect(lateSaleLines(late, [{ count: 2, opened_at: 'nanti' }], t)).toEqual([
    '1 penjualan dari shift sebelumnya baru masuk: Rp 28.000, tunai Rp 28.000.',
    '1 dari shift yang ditutup 05/03 21:07.',
    'Rp 28.000 sudah ikut terhitung di modal awal.',
    '2 penjualan tercatat di shift yang dibuka nanti.',
  ]);
  // A count of 0 silences the late sales even though their amounts are set.
  expect(lateSaleLines({ ...late, count: 0 }, undefined, t)).toEqual([]);
});

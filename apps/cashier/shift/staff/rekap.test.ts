/*
 * Checks the rows of the staff summary and their printed form against one shared summary: Andi
 * with services, goods and tips, Budi with services alone, and one line without a person.
 */
import type { PersonSums, StaffSummary } from '@meradin/wire/service/staffSums';
import { expect, test } from 'vitest';
import { translate } from '../../i18n/translate';
import { rekapLines } from './rekapLines';
import { rekapRows } from './rekapRows';

const t = (key: string, params?: Record<string, string | number>) => translate(key, 'ID', params);
const person = (name: string, more: Partial<PersonSums>): PersonSums => ({
  id: name,
  name,
  services: 0,
  goods: 0,
  sales_minor: 0,
  commission: 0,
  tips: 0,
  work: [],
  ...more,
});
/**
 * Andi's 193,500 is his commission of 183,500 plus 10,000 in tips. His work lists only 175,000, so
 * the test also shows that the total isn't added up from the work lines.
 */
const summary: StaffSummary = {
  people: [
    person('Andi', {
      services: 7,
      goods: 1,
      sales_minor: 400_000,
      commission: 183_500,
      tips: 10_000,
      work: [{ name: 'Potong', kind: 'service', count: 7, commission: 175_000 }],
    }),
    person('Budi H.', { services: 2, sales_minor: 100_000, commission: 40_000 }),
  ],
  unassigned: { lines: 1, total: 50_000 },
  unassigned_tips: { count: 0, total: 0 },
  commission: { shown: true, configured: true },
};

test('the shift says what each person gets, or what came in by them where nobody may see more', () => {
  // Arrays must match in length, so this also proves that unassigned tips with a count of 0 add no
  // fourth row.
  expect(rekapRows(summary, t)).toMatchObject([
    {
      label: 'Andi (7 layanan, 1 barang)',
      value: '193.500',
      work: [
        { label: 'Potong × 7', value: '175.000' },
        { label: 'Tip', value: '10.000' },
      ],
    },
    { label: 'Budi H. (2 layanan)', value: '40.000' },
    { label: '1 layanan tanpa petugas', value: '50.000', isOpen: true },
  ]);
  // One flag off is enough: the value turns into sales of 400,000, and the work shows the count of
  // 7 in place of a commission.
  const hidden = { ...summary, commission: { shown: false, configured: true } };
  expect(rekapRows(hidden, t)[0]).toMatchObject({
    value: '400.000',
    work: [{ label: 'Potong', value: '7' }, { label: 'Tip' }],
  });
  expect(rekapRows(undefined, t)).toEqual([]);
});

test('a long line stands above its amount on narrow paper', () => {
  for (const row of rekapLines(summary, t).split('\n')) expect(row.length).toBeLessThanOrEqual(32);
});

/*
 * Checks the pure functions behind the entertainment tax form: which categories become rows, when
 * a confirmation is lost, and how edits are laid over newer saved rates. Two small helpers build
 * the categories and the confirmed rates.
 */
import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import { expect, test } from 'vitest';
import { editsOf, hiburanRows, withAllRates, withEdits, withRate } from './hiburanRows';

/**
 * The name equals the id, so expected paths can be read straight from the ids. Without a parent
 * the field is left out and not set to undefined.
 */
const category = (id: string, display_order: number, parent_id?: string): CatalogCategory => ({
  id,
  name_localized: { 'id-ID': id },
  display_order,
  ...(parent_id && { parent_id }),
});
const confirmed = (bp: number) => ({ bp, confirmedAt: '2026-11-01T02:00:00.000Z' });

test('lists what is at the top, and below it only what has a rate of its own', () => {
  const categories = [
    category('Games', 2),
    category('Food', 1),
    category('Drinks', 1, 'Food'),
    category('Beer', 1, 'Drinks'),
    category('Lost', 3, 'archived'),
  ];
  // Drinks has no rate and gets no row, yet it is still walked through and named in the path to
  // Beer. Lost names a parent that isn't in the list, so it stands at the top.
  const rows = hiburanRows(categories, { Food: confirmed(1_000), Beer: confirmed(2_500) }, 'id-ID');
  expect(rows.map(({ name, rate }) => [name, rate?.bp])).toEqual([
    ['Food', 1_000],
    ['Food › Drinks › Beer', 2_500],
    ['Games', undefined],
    ['Lost', undefined],
  ]);
});

test('only a rate that changes has to be confirmed anew', () => {
  const rates = { pijat: confirmed(4_000), sauna: confirmed(3_500) };
  expect(withAllRates(rates, 3_500)).toEqual({
    pijat: { bp: 3_500, confirmedAt: null },
    sauna: confirmed(3_500),
  });
  expect(withRate(rates, 'pijat', undefined)).toEqual({ sauna: confirmed(3_500) });
});

test('what another device has saved meanwhile stays, beside what is edited here', () => {
  const saved = { pijat: confirmed(4_000), sauna: confirmed(3_500) };
  // Only pijat (null) and karaoke (5000) become edits; sauna is untouched and so takes the newer
  // 2000 below.
  const edits = editsOf(saved, withRate(withRate(saved, 'pijat', undefined), 'karaoke', 5_000));
  const meanwhile = { ...saved, sauna: confirmed(2_000), biliar: confirmed(1_000) };
  expect(withEdits(meanwhile, edits)).toEqual({
    sauna: confirmed(2_000),
    biliar: confirmed(1_000),
    karaoke: { bp: 5_000, confirmedAt: null },
  });
});

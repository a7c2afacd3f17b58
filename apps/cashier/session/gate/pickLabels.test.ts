/*
 * Checks pickLabels on pairs and triples whose short names clash, among them two that even an
 * initial can't separate.
 */
import { expect, test } from 'vitest';
import { pickLabels } from './pickLabels';

test.each([
  [
    ['Kasir Satu', 'Kasir Dua', 'Pelayan'],
    ['Kasir S.', 'Kasir D.', 'Pelayan'],
  ],
  [
    ['Kasir Siang', 'Kasir Sore'],
    ['Kasir Siang', 'Kasir Sore'],
  ],
  [
    ['kasir', 'Kasir Pagi'],
    ['kasir', 'Kasir P.'],
  ],
  [
    ['Bu Sari Lestari', 'Sari Dewi'],
    ['Bu Sari', 'Sari'],
  ],
])('%j are told apart', (names, labels) => {
  // The place serves as id, so the labels come back in the order of the names.
  const staff = names.map((name, place) => ({ id: `${place}`, name }));
  expect([...pickLabels(staff).values()]).toEqual(labels);
});

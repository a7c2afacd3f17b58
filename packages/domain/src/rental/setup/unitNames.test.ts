/*
 * Covers how units get their names: numbering on from existing tables, renaming, and splitting a
 * typed list. Names are compared without regard to case, and the outlet's present tables count as
 * taken.
 */
import { expect, test } from 'vitest';
import { addKelas, addKind } from './draftKinds.ts';
import { rentalSetupInitial } from './setupDraft.ts';
import { nextFreeNumber, ownUnitNames, renameUnit, setUnitCount } from './unitNames.ts';
import { rentalSetupCanContinue } from './wizardSteps.ts';

// "MEJA  8" counts despite its case and double space, but "Meja 8b" and "Meja VIP 9" don't, so 9
// is next. A bare "10" counts for "Meja", not for "VIP". A six-digit number is passed over.
test.each([
  ['Meja', ['meja 2', 'MEJA  8', 'Meja VIP 9', 'Meja 8b'], 9],
  ['Meja', ['Meja 8', '10'], 11],
  ['', ['7', 'Meja 9'], 10],
  ['VIP', ['Meja VIP 2', '7'], 3],
  ['Meja', ['Meja 123456'], 1],
])('after the highest number of %j', (prefix, codes, next) => {
  expect(nextFreeNumber(prefix, codes)).toBe(next);
});

test('units are called on from the tables that the outlet has', () => {
  const draft = { ...rentalSetupInitial(), outletId: 'tebet' };
  const taken = ['Meja 1', 'Meja 2'];
  addKind(draft, 'billiard', taken);
  addKelas(draft, 'billiard', 'vip', 1, taken);
  // Tables 1 and 2 are taken, so the two units left are "Meja 3" and "Meja 4".
  setUnitCount(draft, 'billiard:reguler', 2, taken);
  renameUnit(draft, 'billiard:reguler', 0, '  Meja   Depan ');
  // A blank name doesn't stick: the unit is still "Meja 4" below.
  renameUnit(draft, 'billiard:reguler', 1, '  ');
  setUnitCount(draft, 'billiard:reguler', 3, taken);
  expect(draft.kelas.map(({ unitNames }) => unitNames)).toEqual([
    ['Meja Depan', 'Meja 4', 'Meja 5'],
    ['Meja VIP 1'],
  ]);
  expect(rentalSetupCanContinue(draft, 2, 0, taken)).toEqual({ ok: true });
  // Clashes with the outlet's "Meja 2", although the case differs.
  renameUnit(draft, 'billiard:reguler', 0, 'meja 2');
  expect(rentalSetupCanContinue(draft, 2, 0, taken)).toEqual({ ok: false, reason: 'duplicate_unit' });
});

// A single name gives null and empty pieces are dropped. A bare "1" clashes with "Meja 1", and the
// full-width comma separates too.
test.each([
  ['Meja', null],
  ['Pojok, , Teras  depan,', { names: ['Pojok', 'Teras depan'] }],
  ['Pojok, 1', { names: ['Pojok', '1'], clash: '1' }],
  ['Pojok, meja 1', { names: ['Pojok', 'meja 1'], clash: 'meja 1' }],
  ['Pojok，pojok', { names: ['Pojok', 'pojok'], clash: 'pojok' }],
])('“%s” names several units', (typed, names) => {
  expect(ownUnitNames(typed, ['Meja 1'])).toEqual(names);
});

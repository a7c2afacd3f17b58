/*
 * Plays taps on two option groups, one with a single required choice and one that takes up to two,
 * and checks the ids, prices and unmet groups that follow. Selections are built from the same
 * groups that later read them, since those groups set the order of the ids.
 */
import { expect, test } from 'vitest';
import {
  emptyModifierSelection,
  groupsFallingShort,
  type OptionGroup,
  selectedModifierIds,
  selectionFromIds,
  selectionPriceDelta,
  toggleModifier,
} from './selection.ts';

const option = (id: string, price_delta_minor = 0, more = {}) => ({ id, price_delta_minor, ...more });
/**
 * Required with a minimum of 0: `minimumOf` lifts it to 1, which is why tapping the chosen milk
 * again leaves it chosen.
 */
const milk: OptionGroup = {
  id: 'milk',
  is_required: true,
  selection_min: 0,
  selection_max: 1,
  modifiers: [option('cow'), option('oat', 6_000, { size_overrides: { large: 8_000 } })],
};
const extras: OptionGroup = {
  id: 'extras',
  is_required: false,
  selection_min: 0,
  selection_max: 2,
  allow_quantity: true,
  modifiers: [option('shot', 5_000), option('syrup', 3_000), option('jelly', 4_000)],
};
const groups = [milk, extras];

/**
 * Each tap works on the selection that the one before it returned, starting from empty groups.
 */
const tap = (...taps: [OptionGroup, string][]) =>
  selectedModifierIds(
    groups,
    taps.reduce(
      (selection, [group, id]) => toggleModifier(selection, group, id),
      emptyModifierSelection(groups),
    ),
  );

test.each([
  ['one choice replaces the other', tap([milk, 'cow'], [milk, 'oat']), ['oat']],
  ['a required choice stays', tap([milk, 'cow'], [milk, 'cow']), ['cow']],
  [
    'a full group takes no more',
    tap([extras, 'shot'], [extras, 'syrup'], [extras, 'jelly']),
    ['shot', 'syrup'],
  ],
  [
    'the order of taps does not matter',
    tap([extras, 'syrup'], [milk, 'oat'], [extras, 'shot']),
    ['oat', 'shot', 'syrup'],
  ],
])('%s', (_, ids, expected) => expect(ids).toEqual(expected));

test('prices options by size and number', () => {
  const selection = selectionFromIds(groups, ['oat', 'shot']);
  expect(selectionPriceDelta(groups, selection)).toBe(11_000);
  // The large size prices oat at 8_000 instead of 6_000, and three shots add 15_000.
  expect(selectionPriceDelta(groups, selection, { shot: 3 }, 'large')).toBe(23_000);
});

test('names the groups that still need a choice', () => {
  expect(groupsFallingShort(groups, emptyModifierSelection(groups))).toEqual([milk]);
});

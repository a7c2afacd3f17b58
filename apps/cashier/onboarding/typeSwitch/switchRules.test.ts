/*
 * Checks the rules for switching between kinds of business as plain functions, without a server or
 * a screen. The first table filters the raw blockers and hands what remains to the path rule, so
 * its paths follow from its codes and not from the raw list. The second table covers when goods
 * can be kept.
 */
import type { BusinessGroup } from '@meradin/domain/outlet/businessType';
import type { VerticalChangeBlocker } from '@meradin/wire/onboarding/verticalChange';
import { expect, test } from 'vitest';
import { blockersFor, canKeepGoods, switchPaths } from './switchRules';

const shift: VerticalChangeBlocker = { code: 'shift_open', staff_name: 'Rani', device_name: null };
const sales: VerticalChangeBlocker = { code: 'has_transactions', count: 3 };
const mix: VerticalChangeBlocker = { code: 'outlet_vertical_mix_unsupported', other_outlets: 1 };

// From fnb to retail neither side is a service, so the mix blocker is dropped; the sales that
// remain give 'items', 'newOutlet' and 'practice'. An open shift by itself gives no path at all.
test.each<[BusinessGroup, BusinessGroup, VerticalChangeBlocker[], string[], string[]]>([
  ['fnb', 'hiburan', [shift, sales, mix], [], []],
  [
    'fnb',
    'retail',
    [shift, sales, mix],
    ['shift_open', 'has_transactions'],
    ['items', 'newOutlet', 'practice'],
  ],
  ['retail', 'service', [mix], ['outlet_vertical_mix_unsupported'], ['newBiz']],
  ['fnb', 'retail', [shift], ['shift_open'], []],
  ['retail', 'service', [sales], ['has_transactions'], ['upgrade', 'practice']],
])('from %s to %s', (current, target, found, codes, paths) => {
  const blockers = blockersFor({ blockers: found }, current, target);
  expect(blockers.map(({ code }) => code)).toEqual(codes);
  expect(switchPaths(current, target, blockers)).toEqual(paths);
});

// The first row meets all four conditions; each later row breaks one of them: nothing archived, a
// blocker, a wrong target, a wrong start.
test.each<[BusinessGroup, BusinessGroup, VerticalChangeBlocker[], number, boolean]>([
  ['retail', 'service', [], 4, true],
  ['retail', 'service', [], 0, false],
  ['retail', 'service', [shift], 4, false],
  ['retail', 'fnb', [], 4, false],
  ['fnb', 'service', [], 4, false],
])('from %s to %s, goods can be kept', (current, target, blockers, archived, expected) => {
  expect(canKeepGoods(current, target, { blockers, archived })).toBe(expected);
});

/*
 * Checks how the top bar shares out its width, by calling the estimating and fitting functions
 * without drawing anything. aBar builds a bar with the usual parts, full is the width it needs
 * with nothing shortened, and the tests move away from that width to see what gives way. Two
 * property tests try random widths, and the last tests pin text estimates to exact numbers.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { translate } from '../../i18n/translate';
import { syncView } from '../sync/syncView';
import { CTRL, GAP } from './barMetrics';
import { type BarParts, estimateChipWidth, shellBarParts, syncPillWidth } from './barWidths';
import { ALL_IN_FULL, type BarFit, barTotal, fitBar } from './fitBar';
import { placeMenuChip } from './placeMenuChip';

const calm = { quarantined: 0, offline: false, serverDown: false, pending: 0, phase: 'idle' } as const;

/**
 * The change is spread last, so a test can override a computed part such as fixed or orderMin.
 */
const aBar = (change: Partial<BarParts> = {}): BarParts => ({
  ...shellBarParts({
    view: syncView(calm),
    t: (key, params) => translate(key, 'ID', params),
    polling: true,
    rentalAlert: false,
    orderEstimate: { orderChips: 400, customerEmpty: true, orderTypeExtra: 120 },
    hasInbox: true,
    profileName: 'Rani Putri',
    profileRole: 'Kasir',
  }),
  ...change,
});
const shortened = (fit: BarFit) => Object.keys(fit).filter((flag) => fit[flag as keyof BarFit]);

/**
 * The exact limit: at this width nothing shrinks, and one less forces the first step.
 */
const full = barTotal(aBar(), ALL_IN_FULL);
const menu = { offersMeja: true, w: 150, shortW: 100 };
const update = { full: 170, short: 120, icon: 44 };

test('the name of the person goes first, but last where guests need the menu chip', () => {
  expect(shortened(fitBar(full, aBar()))).toEqual([]);
  expect(shortened(fitBar(full - 1, aBar()))).toEqual(['userCompact']);
  expect(shortened(fitBar(full - 1, aBar(), true))).toEqual(['customerIconOnly']);
});

test('order chips that can shrink by themselves leave the face its chevron', () => {
  const narrow = full - 580;
  expect(fitBar(narrow, aBar()).userBare).toBe(true);
  expect(fitBar(narrow, aBar({ orderMin: 100 })).userBare).toBe(false);
});

// A width of 0 must not count as a narrow bar, so the update chip stays in full. At full + 400
// both chips fit, as 150 + 170 and two gaps of 8 make 336.
test.each([
  ['not measured yet', 0, 'none', 'full'],
  ['wide', full + 400, 'full', 'full'],
  ['hopeless', 300, 'none', 'none'],
] as const)('a bar that is %s', (_case, width, menuForm, updateForm) => {
  expect(placeMenuChip(width, aBar(), menu, update)).toMatchObject({ menu: menuForm, update: updateForm });
});

test('an upright tablet has room to offer a new version', () => {
  const bar = aBar({ fixed: 113, orderChips: 343, orderTypeExtra: 189, syncExtra: 0, pollingExtra: 0 });
  expect(placeMenuChip(704, bar, undefined, update).update).toBe('icon');
});

// Widths start at 1, as 0 means not measured and would break the rule. With neither chip placed
// nothing is checked, because the bar alone can be wider than a width such as 1.
test('what shows beside the order fits, whatever the width', () => {
  fc.assert(
    fc.property(fc.integer({ min: 1, max: 2000 }), fc.boolean(), (width, offersMeja) => {
      const placed = placeMenuChip(width, aBar(), { ...menu, offersMeja }, update);
      const menuWidth = { full: menu.w + GAP, short: menu.shortW + GAP, icon: CTRL + GAP, none: 0 }[
        placed.menu
      ];
      const updateWidth = placed.update === 'none' ? 0 : update[placed.update] + GAP;
      if (menuWidth + updateWidth > 0) {
        expect(barTotal(aBar(), placed.fit) + menuWidth + updateWidth).toBeLessThanOrEqual(width);
      }
    }),
  );
});

// Compares with a bar that was offered no update. Deep equality covers both the fit and the menu
// form, so an offer that fails must leave no trace in either.
test('an offer of a new version that finds no room takes none, such as that of the person’s name', () => {
  fc.assert(
    fc.property(fc.integer({ min: 1, max: 2000 }), fc.boolean(), (width, offersMeja) => {
      const chip = { ...menu, offersMeja };
      const placed = placeMenuChip(width, aBar(), chip, update);
      if (placed.update === 'none') expect(placed).toEqual(placeMenuChip(width, aBar(), chip));
    }),
  );
});

// Padding and icon make 2 x 13 + 16 = 42, below the 44 of a control. The long text would take
// about 775 and is capped at 150, so 42 + 6 + 150 = 198.
test.each([
  ['', 44],
  ['x'.repeat(99), 198],
])('a sync pill that says %j is %i wide', (text, width) => {
  expect(syncPillWidth(text)).toBe(width);
});

// Two ems of 14 and 28 of padding make 56; the long name is capped at 140, and with the padding
// that is 168.
test('a Chinese text takes an em for each character, and a name no more than its cap', () => {
  expect(estimateChipWidth({ text: '会员' })).toBe(56);
  expect(estimateChipWidth({ text: 'x'.repeat(99), capText: 140 })).toBe(168);
});

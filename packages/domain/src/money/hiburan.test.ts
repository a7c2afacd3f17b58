/*
 * Follows an entertainment rate from the category that holds it to the tax codes on a line. The
 * climb through parent categories comes first, then a package's fallback to its contents, then the
 * codes themselves, and last whether a typed price holds its tax. Rates are basis points, so 1_000
 * is 10%. The first two tables share `none` and `rate`, because a zero rate that is set must stay
 * apart from no rate.
 */
import { describe, expect, test } from 'vitest';
import {
  type HiburanCategory,
  type HiburanLineFacts,
  hiburanLineCodes,
  openLineTaxInclusive,
  resolveHiburan,
  resolvePaketHiburan,
} from './hiburan.ts';

const none = { bp: 0, set: false };
const rate = (bp: number) => ({ bp, set: true });

describe('resolveHiburan', () => {
  /** c0 is the line's category, c1 its parent and so on up to c9. */
  const tree = (archivedId?: string) =>
    new Map<string, HiburanCategory>(
      Array.from({ length: 10 }, (_, depth) => [
        `c${depth}`,
        { parentId: depth === 9 ? '' : `c${depth + 1}`, archived: archivedId === `c${depth}` },
      ]),
    );

  // The climb reads depths 0 to 8, so c8 is the last category that counts and c9 is never reached.
  // An archived c1 stops it before c2's rate is read. The circle isn't detected as such: c0 is
  // looked up nine times, and then the depth runs out.
  test.each([
    ['its own rate before its parent’s', tree(), { c0: 1_000, c1: 4_000 }, rate(1_000)],
    ['a zero rate as set', tree(), { c0: 0, c1: 4_000 }, rate(0)],
    ['the rate of the eighth ancestor', tree(), { c8: 1_000 }, rate(1_000)],
    ['nothing from the ninth', tree(), { c9: 1_000 }, none],
    ['nothing above an archived category', tree('c1'), { c2: 1_000 }, none],
    ['nothing for an unknown category', new Map(), { c0: 1_000 }, none],
    ['nothing in a circle of parents', { c0: { parentId: 'c0', archived: false } }, {}, none],
  ])('finds %s', (_, categories, rates, found) => {
    expect(resolveHiburan('c0', categories, rates)).toEqual(found);
  });
});

// In the row of `rate(0)` and `none` both have bp 0, so only the `set` flag keeps them from
// agreeing.
test.each([
  ['its own rate', rate(1_000), [rate(4_000)], rate(1_000)],
  ['its own zero rate', rate(0), [rate(4_000)], rate(0)],
  ['the rate its contents share', none, [rate(1_000), rate(1_000)], rate(1_000)],
  ['none when contents differ', none, [rate(1_000), rate(4_000)], none],
  ['none when one content has none', none, [rate(0), none], none],
  ['none without contents', none, [], none],
])('a package takes %s', (_, own, contents, resolved) => {
  expect(resolvePaketHiburan(own, contents)).toEqual(resolved);
});

const PPN = ['PPN', 1_100];
const HIBURAN = ['PAJAK_HIBURAN', 1_000];

// A zero rate that is set still makes the line entertainment: it keeps PPN away and adds no code
// of its own, so nothing is left. Food ignores the rate because of its class and takes PPN. Where
// both taxes apply, PPN must come first, as `toEqual` compares the order too.
test.each<[string, Partial<HiburanLineFacts>, unknown[]]>([
  ['an entertainment service', {}, [HIBURAN]],
  ['one that also takes PPN', { ppnOnHiburanLines: true }, [PPN, HIBURAN]],
  ['a category with a zero rate', { hiburanBp: 0 }, []],
  ['goods', { revenueClass: 'goods' }, [PPN]],
  ['goods taxed as entertainment', { revenueClass: 'goods', includeGoods: true }, [HIBURAN]],
  ['a sold package', { revenueClass: 'paket' }, [HIBURAN]],
  ['food', { revenueClass: 'food' }, [PPN]],
  ['a plain service', { hiburanSet: false, hiburanBp: 0 }, [PPN]],
  ['a plain service without registration', { hiburanSet: false, hiburanBp: 0, pkp: false }, []],
  ['a package session', { paketUse: true }, []],
  ['a package session with an add-on', { paketUse: true, paketAddOnMinor: 5_000 }, [HIBURAN]],
])('taxes of %s', (_, facts, taxes) => {
  // The defaults are a service with a 10% entertainment rate at a registered business. Each row
  // names only what differs, so its facts must be spread last.
  const codes = hiburanLineCodes({
    paketUse: false,
    paketAddOnMinor: 0,
    applyPpn: true,
    pkp: true,
    ppnBp: 1_100,
    hiburanSet: true,
    hiburanBp: 1_000,
    revenueClass: 'service',
    includeGoods: false,
    ppnOnHiburanLines: false,
    ...facts,
  });
  expect(codes.map(({ code, bp }) => [code, bp])).toEqual(taxes);
});

// Undefined and null both leave the decision to the settings, while a chosen false wins over
// prices that include tax. The rate stays 0 here, so the flag alone makes the line entertainment.
test.each([
  [false, true, true, false],
  [true, false, false, true],
  [undefined, true, true, true],
  [null, true, false, false],
  [undefined, false, true, false],
])(
  'choice %s, prices with tax %s, entertainment %s: price holds tax %s',
  (chosen, prices, hiburanSet, holds) => {
    const line = { chosen, pricesIncludeTax: prices, hiburanSet, hiburanBp: 0 };
    expect(openLineTaxInclusive(line)).toBe(holds);
  },
);

/*
 * Checks the small rules of the catalog that need no server or screen: where an item is visible,
 * how scanned codes match, what sizes are called and how they are sorted, and when a failed load
 * is retried. Most cases are tables of input and expected answer, so a new rule usually means a
 * new row. Only the retry test depends on time, and it runs on a fake clock.
 */
import { ALL_OUTLET_CHANNELS, isVisibleOnOutletChannel } from '@meradin/domain/catalog/offered';
import { upcEanAlias } from '@meradin/domain/catalog/upcEanAlias';
import type { CatalogItem, OutletChannel } from '@meradin/wire/catalog/items';
import { afterEach, expect, test, vi } from 'vitest';
import { catalogRetryDelayMs, shouldRetryCatalog, startCatalogRetry } from './catalogRetry';
import { hiddenScanMatch } from './outletVisibility';
import { barcodeMatches, putScanCode } from './scanCode';
import {
  shopVariantLabel,
  sortVariantsForDisplay,
  variantDimensionLabel,
  variantLabel,
} from './variantLabel';

afterEach(() => {
  // The retry test switches to fake timers; this undoes it even when that test fails.
  vi.useRealTimers();
});

/**
 * Makes an item with a switched-off entry for each named channel, all at outlet A. A channel that
 * isn't named has no entry at all.
 */
const off = (...channels: OutletChannel['channel'][]) => ({
  outlet_channels: channels.map((channel) => ({ outlet_id: 'A', channel, is_active: false })),
});
const allButShopee = off('dine_in', 'takeaway', 'qr_menu', 'gofood', 'grabfood');

// Outlet ids match whatever their case, and a channel without an entry counts as on. Where no
// channel is asked for, the item with five channels off is hidden and the one with two off is not.
test.each([
  ['switched off elsewhere', off('dine_in'), 'B', 'dine_in', true],
  ['switched off here, in other letters', off('dine_in'), 'a', 'dine_in', false],
  ['another channel', off('dine_in'), 'A', 'takeaway', true],
  ['off wherever the outlet decided', allButShopee, 'A', undefined, false],
  ['still on where it never did', allButShopee, 'A', 'shopeefood', true],
  ['one channel left', off('dine_in', 'takeaway'), 'A', undefined, true],
] as const)('an item %s', (_, item, outlet, channel, isShown) => {
  expect(isVisibleOnOutletChannel(item, outlet, channel)).toBe(isShown);
});

test('a scan finds what the outlet hides, and only that', () => {
  const items = [
    { id: 'shown', barcode: '123' },
    { id: 'hidden', ...off(...ALL_OUTLET_CHANNELS), variants: [{ sku: 'KSG-L' }] },
  ] as unknown as CatalogItem[];
  const found = (code: string) => hiddenScanMatch(items, code, 'A', 'dine_in')?.id;
  // The code matches a variant's sku without regard to case or outer spaces. The barcode 123 finds
  // nothing because its item is visible, and an empty code matches nothing.
  expect([found(' ksg-l '), found('123'), found('')]).toEqual(['hidden', undefined, undefined]);
});

test('American and European codes of the same goods find each other', () => {
  // A code of 12 digits equals the one of 13 that has a zero in front. The line break that a
  // scanner may add is ignored.
  expect(barcodeMatches('036000291452', '0036000291452')).toBe(true);
  expect(barcodeMatches('0036000291452\r', '036000291452')).toBe(true);
  // No counterpart exists for 11 or 14 digits, nor for 13 that don't start with a zero.
  expect(['12345678901', '12345678901234', '8991234567890'].map(upcEanAlias)).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
  const lookup = new Map<string, number>();
  // The first call enters the code as written and in lower case. The second finds its spelling
  // taken and changes nothing, and a blank code is not entered.
  putScanCode(lookup, 'KSG-1', 1);
  putScanCode(lookup, 'ksg-1', 2);
  putScanCode(lookup, ' ', 3);
  expect([...lookup]).toEqual([
    ['KSG-1', 1],
    ['ksg-1', 1],
  ]);
});

// The fallback serves the first size only: with the sku A1, index 0 is called "Kaos" and index 1
// "A1". Numbers count from 1, so index 2 becomes "Varian 3". A blank name is passed over for one
// in another language.
test.each([
  ['its name', { name_localized: { 'id-ID': ' ', 'zh-CN': ' 大杯 ' } }, 1, '大杯'],
  ['what it differs in', { attributes: { Ukuran: 'L', Warna: ' Merah ' } }, 1, 'L / Merah'],
  ['the item, for the first', { sku: 'A1' }, 0, 'Kaos'],
  ['its code', { sku: 'A1' }, 1, 'A1'],
  ['its number', {}, 2, 'Varian 3'],
])('a size is called by %s', (_, variant, index, label) => {
  expect(variantLabel(variant, index, { fallback: 'Kaos' })).toBe(label);
});

test('sizes stand from small to large, unless one of them is no size', () => {
  const sizes = (...labels: string[]) => labels.map((size) => ({ attributes: { Ukuran: size } }));
  const sorted = (...labels: string[]) =>
    sortVariantsForDisplay(sizes(...labels)).map(({ attributes }) => attributes.Ukuran);
  expect(sorted('L', 'S', 'M')).toEqual(['S', 'M', 'L']);
  // "Jumbo" has no known rank, so the whole list keeps the order it came in.
  expect(sorted('L', 'Jumbo', 'S')).toEqual(['L', 'Jumbo', 'S']);
  expect(variantDimensionLabel(sizes('L', 'S'))).toBe('Ukuran');
  // A heading needs one attribute that all the sizes share; Ukuran and Warna together give none.
  expect(variantDimensionLabel([...sizes('L'), { attributes: { Warna: 'Merah' } }])).toBe('');
  expect(shopVariantLabel({ sku: 'A1' }, 0, 'Kaos')).toBe('Kaos · A1');
});

test('a failed load is tried again, but not while there is no connection', () => {
  vi.useFakeTimers();
  const retry = vi.fn();
  let isOffline = true;
  startCatalogRetry({ attempt: 0, isOffline: () => isOffline, retry });
  // The delay for attempt 0 is 2,000 ms, so the timer fires at 2,000 and 4,000, finds no
  // connection and is set again both times. The next one, at 6,000, calls retry with 1.
  vi.advanceTimersByTime(4_000);
  expect(retry).not.toHaveBeenCalled();
  isOffline = false;
  vi.advanceTimersByTime(2_000);
  expect(retry).toHaveBeenCalledExactlyOnceWith(1);
  // Index 3 is the last listed delay; from 4 on it stays at a minute.
  expect([3, 4, 9].map(catalogRetryDelayMs)).toEqual([30_000, 60_000, 60_000]);
  // No status means that no answer came, which is worth another try like a 500. A 404 or 429 is an
  // answer and ends it.
  expect([undefined, 500, 404, 429].map(shouldRetryCatalog)).toEqual([true, true, false, false]);
});

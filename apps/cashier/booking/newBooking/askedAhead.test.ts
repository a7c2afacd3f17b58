/*
 * Checks how askedAhead sets package sessions against the lines of a draft before it works out the
 * deposit. Every service costs 100,000, the outlet asks for half, and the one package has a single
 * session left, for the short size.
 */
import type { PaketLot } from '@meradin/wire/packs/packages';
import { expect, test } from 'vitest';
import type { ShownDay } from '../../api/booking/bookingOverlay';
import type { DraftLine } from './bookingDraft';
import { askedAhead } from './useSaveBooking';

const day = { settings: { dp_mode: 'percent', dp_value: 5_000 } } as ShownDay;
const aCut = (variantId: string) => ({ itemId: 'cut', variantId, priceMinor: 100_000 }) as DraftLine;
const lot = {
  lot_id: 'lot',
  status: 'active',
  last_day: '2027-01-31',
  rules: { use_scope: 'any_outlet' },
  contents: [{ content_item_id: 'cut', variant_id: 'short', sessions: 5, sessions_left: 1 }],
} as unknown as PaketLot;

// With long before short, the long line finds no session and uses none up. The short one still
// gets it, so only one 100,000 is halved.
test.each<[string, string[], number, string?]>([
  ['nothing of what a package pays for', ['short'], 0],
  ['half of what it has no session left for', ['short', 'short'], 50_000],
  ['half of the size that it does not cover, whichever comes first', ['long', 'short'], 50_000],
  ['half of what a package pays for that has ended by then', ['short'], 50_000, '2027-02-01'],
])('is asked ahead: %s', (_, sizes, asked, date = '2027-01-31') => {
  const guests = sizes.map((size) => ({ name: '', lines: [aCut(size)] }));
  expect(askedAhead({ guests, date }, day, [lot], '')).toBe(asked);
});

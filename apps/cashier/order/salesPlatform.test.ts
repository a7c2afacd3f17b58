/*
 * Pins how a delivery platform's order is offered, sent and labelled, and what the search for its
 * discount finds at the edges.
 */
import { expect, test } from 'vitest';
import {
  offeredPlatforms,
  platformPayloadFields,
  platformPromoDiscount,
  platformQueueLabel,
  platformRefDigits,
  platformSlipLabel,
} from './salesPlatform';

test('a platform order is named by its number there', () => {
  // The result follows the order of `SALES_PLATFORMS`, not that of the argument.
  expect(offeredPlatforms(['shopeefood', 'gofood', 'tokopedia'])).toEqual(['gofood', 'shopeefood']);
  // A blank number is left out, but a total of 0 is sent: only null means that nobody typed it.
  expect(platformPayloadFields('grabfood', { digits: ' ', appTotal: 0 })).toEqual({
    sales_platform: 'grabfood',
    platform_app_total_minor: 0,
  });
  expect(['SF-123', 'F-77', 'A1-5'].map((ref) => platformRefDigits('gofood', ref))).toEqual([
    '123',
    '77',
    'A1-5',
  ]);
  expect(platformQueueLabel('gofood', 'F-1234')).toBe('GoFood\u00a0F-1234');
  expect(platformQueueLabel('grabfood', 'GF-123456789')).toBe('GrabFood\u00a0…6789');
  expect(platformQueueLabel('dine_in', '1')).toBeNull();
  expect(platformSlipLabel('gofood', 'F-12345')).toBe('GOFOOD 2345');
});

// With 10% on top, 10,000 off gives 40,000 × 1.1 = 44,000, while 9,999 off still leaves 44,001.
test.each([
  ['what the app takes less', 45_000, (off: number) => 50_000 - off, 5_000],
  ['nothing when it takes as much', 50_000, (off: number) => 50_000 - off, 0],
  ['nothing while nobody has typed it', null, (off: number) => 50_000 - off, 0],
  ['with the taxes that fall along', 44_000, (off: number) => Math.round((50_000 - off) * 1.1), 10_000],
  ['all, where something stays', 0, (off: number) => Math.max(3_000, 50_000 - off), 50_000],
])('the discount is %s', (_case, appTotal, totalWith, discount) => {
  expect(platformPromoDiscount(appTotal, totalWith)).toBe(discount);
});

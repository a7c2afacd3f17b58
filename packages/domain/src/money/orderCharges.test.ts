/*
 * Checks which charges an order carries, by its type or, once a platform is given, by the platform
 * alone.
 */
import { expect, test } from 'vitest';
import { chargesForOrderType } from './orderCharges.ts';

const settings = {
  pb1OffOrderTypes: ['takeaway'],
  serviceOffOrderTypes: ['delivery'],
  pb1OffPlatforms: ['grabfood'],
  serviceOnPlatforms: ['shopeefood'],
};

// Takeaway is on the PB1 list, yet with "gofood" PB1 stays on, since the order type is no longer
// read. An empty order type carries both charges.
test.each([
  ['dine_in', '', true, true],
  ['takeaway', '', false, true],
  ['delivery', '', true, false],
  ['', '', true, true],
  ['takeaway', 'gofood', true, false],
  ['takeaway', 'grabfood', false, false],
  ['delivery', 'shopeefood', true, true],
])('order type "%s" on platform "%s": PB1 %s, service %s', (orderType, platform, pb1, service) => {
  expect(chargesForOrderType(settings, orderType, platform)).toEqual({ pb1, service });
});

// A missing list switches nothing off, but it can't switch on a platform's service charge either.
test('without lists only platforms go without service charge', () => {
  expect(chargesForOrderType({}, 'takeaway')).toEqual({ pb1: true, service: true });
  expect(chargesForOrderType({}, 'takeaway', 'gofood')).toEqual({ pb1: true, service: false });
});

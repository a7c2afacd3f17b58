/*
 * Prices one 60-minute ticket of 30_000, seen 30 minutes after its sale, and lets each case change
 * only what it is about. The cases cover time within tickets, gaps, pauses and tax; the last test
 * covers the input that is refused.
 */
import { expect, test } from 'vitest';
import { type RentalTicketInput, type RentalTicketResult, rentalTicketPrice } from './ticketPrice.ts';

const minutes = (count: number) => count * 60;
/**
 * Takes minutes for the sale, while the price reckons in seconds.
 */
const ticket = (soldAtMinute: number, durationMin = 60, price = 30_000) => ({
  soldAt: minutes(soldAtMinute),
  durationMin,
  price,
});

function priceOf(over: Partial<RentalTicketInput>): RentalTicketResult {
  return rentalTicketPrice({
    tickets: [ticket(0)],
    until: minutes(30),
    live: true,
    otTicketOvertime: true,
    roundingMinutes: 15,
    graceMinutes: 0,
    pajakHiburanBp: 0,
    pricesIncludeTax: false,
    ...over,
  });
}

// Only the fields a case names are compared. In the late sale the list is out of order on purpose:
// the gap from minute 60 to 70 costs 10 × 30_000 / 60 = 5_000, at the rate of the earlier ticket
// and not of the dearer one. In the pause that has ended, 50 minutes less 20 leave 30 played, so
// the end moves from 60 to 80. With tax included, 30_000 / 1.1 rounds to a base of 27_273 and
// leaves 2_727.
test.each<[string, Partial<RentalTicketInput>, Partial<RentalTicketResult>]>([
  [
    'covers its time',
    { graceMinutes: 5 },
    { timeTotal: 30_000, coverageEnd: minutes(60), nextBlockAt: minutes(65) },
  ],
  [
    'that ran out costs overtime at its rate',
    { until: minutes(75) },
    { overtimeMinutes: 15, overtimeAmount: 7_500, coverageEnd: minutes(60), nextBlockAt: minutes(75) },
  ],
  [
    'that ran out is all there is to pay where overtime is free',
    { until: minutes(75), otTicketOvertime: false },
    { overtimeAmount: 0, timeTotal: 30_000, nextBlockAt: null },
  ],
  [
    'bought late leaves a gap at the rate of the one before',
    { tickets: [ticket(70, 60, 60_000), ticket(0)], until: minutes(80), roundingMinutes: 1 },
    { ticketAmount: 90_000, overtimeMinutes: 10, overtimeAmount: 5_000, coverageEnd: minutes(130) },
  ],
  [
    'bought early follows the one before',
    { tickets: [ticket(0), ticket(20)] },
    { coverageEnd: minutes(120) },
  ],
  [
    'stands still in a pause',
    { until: minutes(50), pauses: [{ from: minutes(10), to: minutes(30) }] },
    { coverageEnd: minutes(80), nextBlockAt: minutes(80) },
  ],
  [
    'can’t cost more while the pause lasts',
    { pauses: [{ from: minutes(10) }] },
    { coverageEnd: minutes(80), nextBlockAt: null },
  ],
  [
    'is taxed',
    { pajakHiburanBp: 1000 },
    {
      timeTotal: 33_000,
      taxes: [{ code: 'PAJAK_HIBURAN', bp: 1000, base: 30_000, amount: 3_000, inclusive: false }],
    },
  ],
  [
    'may include its tax',
    { pajakHiburanBp: 1000, pricesIncludeTax: true },
    {
      timeTotal: 30_000,
      taxes: [{ code: 'PAJAK_HIBURAN', bp: 1000, base: 27_273, amount: 2_727, inclusive: true }],
    },
  ],
])('a ticket %s', (_, input, expected) => {
  expect(priceOf(input)).toMatchObject(expected);
});

// The first ticket has both a bad price and no duration: the price is checked first, so its code
// wins. The last one is sold a minute after the time that is asked for.
test.each([
  ['rental_config_invalid', [ticket(0, 0, -1)]],
  ['rental_events_invalid', []],
  ['rental_events_invalid', [ticket(0, 0)]],
  ['rental_events_invalid', [ticket(0), ticket(31)]],
])('%s for the tickets %j', (code, tickets) => {
  expect(() => priceOf({ tickets })).toThrow(expect.objectContaining({ code }));
});

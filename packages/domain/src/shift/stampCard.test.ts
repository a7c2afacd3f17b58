/*
 * Covers a stamp card from earning to expiry: whether a visit earns a stamp, how full the card is,
 * what the reward is worth and when the stamps lapse. Each function is tested by itself, with
 * plain values and no shared state but one sample sale line.
 */
import { expect, test } from 'vitest';
import {
  type StampSaleLine,
  stampCardStatus,
  stampRewardValue,
  stampsForVisit,
  stampsLapsed,
} from './stampCard.ts';

// Surplus stamps don't show, so 12 of 10 is filled at 10. A card that requires 0 is never ready.
test.each([
  [3, 10, { filled: 3, ready: false, left: 7 }],
  [12, 10, { filled: 10, ready: true, left: 0 }],
  [0, 0, { filled: 0, ready: false, left: 0 }],
])('%i stamps of %i', (stamps, required, status) => {
  expect(stampCardStatus(stamps, required)).toEqual(status);
});

test.each([
  [80_000, 50_000, 50_000],
  [80_000, 0, 80_000],
  [-1, 50_000, 0],
])('a reward of %i under a cap of %i gives %i', (value, cap, given) => {
  expect(stampRewardValue(value, cap)).toBe(given);
});

/**
 * Earns a stamp as it stands; the rows below spread it and change one field to lose that.
 */
const haircut: StampSaleLine = {
  cancelled: false,
  quantity: 1,
  revenue_class: 'service',
  item_id: 'haircut',
};

test.each<[string, StampSaleLine[], string[], boolean, number]>([
  ['two services', [haircut, haircut], [], false, 1],
  ['a qualifying service', [haircut], ['shave', 'haircut'], false, 1],
  ['another service', [haircut], ['shave'], false, 0],
  ['a cancelled service', [{ ...haircut, cancelled: true }], [], false, 0],
  ['goods', [{ ...haircut, revenue_class: 'goods' }], [], false, 0],
  ['a visit that uses the reward', [haircut], [], true, 0],
])('%s', (_, lines, qualifying, rewardUsed, stamps) => {
  expect(stampsForVisit(lines, qualifying, rewardUsed)).toBe(stamps);
});

// One month after 31 January would be 31 February, which in 2026 runs over to 3 March. The stamps
// lapse at that very instant, not a second before, and with 0 months they never do.
test.each([
  ['2026-01-31T10:00:00Z', '2026-03-03T09:59:59Z', 1, false],
  ['2026-01-31T10:00:00Z', '2026-03-03T10:00:00Z', 1, true],
  ['2026-01-31T10:00:00Z', Date.UTC(2030, 0, 1), 0, false],
  [null, '2026-03-03T10:00:00Z', 1, false],
])('stamps since %s at %s with %i months: lapsed %s', (since, now, months, lapsed) => {
  expect(stampsLapsed(since, now, months)).toBe(lapsed);
});

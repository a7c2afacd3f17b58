/*
 * Checks when a promotion may touch a bill and which reason is given when it may not. The helper
 * sets one promotion against one line, so a row expects either 1.000 or a reason code. The first
 * table covers state, membership, place and caps, the second the clock, and the tests at the end
 * need more than one line or promotion, or force.
 */
import { describe, expect, test } from 'vitest';
import { aContext, aLine, answersOf, aPromotion, evaluate } from './bill.fixture.ts';
import type { EnginePromotion, PromoEngineContext, PromoEngineLine } from './types.ts';

/** 10 % of one line of 10.000, or the reason why not. */
function answer(
  promotion: Partial<EnginePromotion>,
  ctx: Partial<PromoEngineContext> = {},
  line: Partial<PromoEngineLine> = {},
): number | string | undefined {
  return answersOf(evaluate([aLine(line)], [aPromotion(promotion)], { ctx: aContext(ctx) }))['promo'];
}

// The second row shows the order of the checks: archived is reported before an unsupported scope.
// An outlet id stored as the number 7 still restricts, while an empty list doesn't, and conditions
// that are a list and not a record count as none.
test.each<[Partial<EnginePromotion>, Partial<PromoEngineContext>, number | string]>([
  [{}, {}, 1_000],
  [{ archived: true, scope: 'rental_time' }, {}, 'archived'],
  [{ scope: 'rental_time' }, {}, 'scope_unsupported'],
  [{ hasCap: true }, { online: false }, 'needs_online'],
  [{ hasCap: true }, {}, 1_000],
  [{ requiresCoupon: true }, {}, 'coupon_required'],
  [{ requiresCoupon: true, couponSatisfied: true }, {}, 1_000],
  [{ requiresMember: true }, {}, 'member_only'],
  [{ conditions: { member_only: true } }, {}, 'member_only'],
  [{ conditions: { member_only: true } }, { isMember: true }, 1_000],
  [{ conditions: { outlet_ids: ['elsewhere'] } }, {}, 'condition_outlet'],
  [{ conditions: { outlet_ids: [7] } }, {}, 'condition_outlet'],
  [{ conditions: { outlet_ids: [] } }, {}, 1_000],
  [{ conditions: { payment_method: ['qris'] } }, {}, 1_000],
  [{ conditions: { payment_method: ['qris'] } }, { paymentMethod: 'cash' }, 'condition_payment_method'],
  [{ conditions: { order_types: ['delivery'] } }, {}, 'condition_order_type'],
  [{ conditions: { order_types: ['dinein'] } }, {}, 1_000],
  [{ capExhausted: 'total' }, {}, 'cap_total_exhausted'],
  [{ capExhausted: 'per_customer' }, {}, 'cap_per_customer_exhausted'],
  [{ conditions: [1, 2] }, {}, 1_000],
])('%j with %j: %s', (promotion, ctx, expected) => {
  expect(answer(promotion, ctx)).toBe(expected);
});

describe('time', () => {
  // This window runs across midnight, and its hours after midnight belong to the day on which it
  // opened. At 00:30 on Saturday day 5 holds and day 6 doesn't.
  const lateFriday = { day_of_week: [5], hour_window: { start: '22:00', end: '02:00' } };
  // Without a window the business day decides: 02:00 on Saturday is still Friday when the day
  // lasts until minute 240, which is 04:00, and Saturday when it ends at 0.
  const friday = { day_of_week: [5] };
  const night = { conditions: { hour_window: { start: '20:00', end: '02:00' } } };
  // Together with the night window, the validity counts for the night that begins on that day. At
  // 01:00 on the 31st the night of the 30th is still running, so it is too early; 01:59 on the 1st
  // still holds, and 02:00 closes the window.
  const oneDay = { validFrom: '2026-12-31T00:00:00+07:00', validTo: '2026-12-31T23:59:59.999+07:00' };
  // The same day counted from 04:00 to 04:00, to match a cutoff of 240. The night of the 31st
  // holds until 02:00, but 21:00 on the 1st starts another night and is too late.
  const barsDay = { validFrom: '2026-12-31T04:00:00+07:00', validTo: '2027-01-01T03:59:59.999+07:00' };

  // 03:00Z is 10:00 at +07:00, and the two limits differ at that instant: validFrom lets it in,
  // validTo shuts it out. Dates that can't be read, such as the 30th of February, set no limit.
  // One entry that isn't a whole number empties the list of days and so lifts that restriction. A
  // window from 10:00 to 10:00 lets nothing in, while 25:00 is no time of day and leaves no window
  // at all; 24:00 is valid as an end.
  test.each<[string, Partial<EnginePromotion>, number, number | string]>([
    ['2026-07-24T09:59:59+07:00', { validFrom: '2026-07-24T03:00:00Z' }, 0, 'not_yet_active'],
    ['2026-07-24T10:00:00+07:00', { validFrom: '2026-07-24T03:00:00Z' }, 0, 1_000],
    ['2026-07-24T10:00:00+07:00', { validTo: '2026-07-24T03:00:00Z' }, 0, 'expired'],
    ['2026-07-24T10:00:00+07:00', { validFrom: 'soon', validTo: '2026-02-30T00:00:00Z' }, 0, 1_000],
    // half past midnight on a Saturday, in the night that began on Friday
    ['2026-07-25T00:30:00+07:00', { conditions: lateFriday }, 0, 1_000],
    [
      '2026-07-25T00:30:00+07:00',
      { conditions: { ...lateFriday, day_of_week: [6] } },
      0,
      'condition_day_of_week',
    ],
    ['2026-12-31T01:00:00+07:00', { ...night, ...oneDay }, 0, 'not_yet_active'],
    ['2027-01-01T01:59:00+07:00', { ...night, ...oneDay }, 0, 1_000],
    ['2027-01-01T02:00:00+07:00', { ...night, ...oneDay }, 0, 'expired'],
    ['2027-01-01T01:59:00+07:00', { ...night, ...barsDay }, 240, 1_000],
    ['2027-01-01T21:00:00+07:00', { ...night, ...barsDay }, 240, 'expired'],
    ['2027-01-01T00:00:00+07:00', oneDay, 0, 'expired'],
    ['2026-07-24T21:59:00+07:00', { conditions: lateFriday }, 0, 'condition_hour_window'],
    ['2026-07-25T02:00:00+07:00', { conditions: friday }, 240, 1_000],
    ['2026-07-25T02:00:00+07:00', { conditions: friday }, 0, 'condition_day_of_week'],
    ['2026-07-25T02:00:00+07:00', { conditions: { day_of_week: [5, 'sat'] } }, 0, 1_000],
    [
      '2026-07-24T10:00:00+07:00',
      { conditions: { hour_window: { start: '10:00', end: '10:00' } } },
      0,
      'condition_hour_window',
    ],
    ['2026-07-24T23:59:59+07:00', { conditions: { hour_window: { start: '8:00', end: '24:00' } } }, 0, 1_000],
    [
      '2026-07-24T10:00:00+07:00',
      { conditions: { hour_window: { start: '25:00', end: '26:00' } } },
      0,
      1_000,
    ],
  ])('ordered at %s, %j, business day until %i: %s', (orderedAt, promotion, dayCutoffMin, expected) => {
    expect(answer(promotion, { dayCutoffMin }, { orderedAt })).toBe(expected);
  });

  test('only the lines ordered in time take part', () => {
    const lines = ['09:55', '10:05'].map((time) =>
      aLine({ id: time, orderedAt: `2026-07-24T${time}:00+07:00` }),
    );
    // The start lies between the two orders. The earlier line is left out by itself and doesn't
    // refuse the promotion for the whole bill.
    const { units } = evaluate(lines, [aPromotion({ validFrom: '2026-07-24T10:00:00+07:00' })]);
    expect(units.map((unit) => unit.lineId)).toEqual(['10:05']);
  });

  test('a bill without open lines is judged by its own time', () => {
    // The fixed line can't be discounted, so no line is left whose time could be checked. The
    // ended promotion must still be told that it expired, while the running one passes and finds
    // nothing to discount.
    const ended = aPromotion({ validTo: '2026-07-24T00:00:00Z' });
    expect(answersOf(evaluate([aLine({ fixed: true })], [ended, aPromotion({ id: 'running' })]))).toEqual({
      promo: 'expired',
      running: 'nothing_to_discount',
    });
  });

  test('force skips every condition but leaves fixed prices alone', () => {
    const lines = [aLine({ id: 'food' }), aLine({ id: 'table', fixed: true })];
    // Archived and members only would each refuse without force. The 1.000 is 10 % of the food
    // alone, as the table keeps its fixed price.
    const { units } = evaluate(lines, [aPromotion({ archived: true, requiresMember: true })], {
      force: true,
    });
    expect(units.map((unit) => [unit.lineId, unit.discountGross])).toEqual([['food', 1_000]]);
  });
});

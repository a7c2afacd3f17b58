/*
 * Checks what guests are offered when they want more time or less: by the hour, up to a round
 * hour, a package once more, the last addition taken back, or minutes cut off the end. Sessions
 * are built from a few events, and the real pricing and alarm rules work out the rest from them.
 * Half an hour costs 16.500 here, an hour 33.000.
 */
import { anEvent, aRecord, clock } from '@meradin/domain/rental/session/record.fixture';
import { describe, expect, test } from 'vitest';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { kurangiOptions, lastAdded, packageAgain, quickChoices, timeChoices } from './timePlan';

/**
 * Without an alarm_set event such open time has no agreed end, so added time counts from now and
 * nothing can be taken off.
 */
const playing = (...events: ReturnType<typeof anEvent>[]): RentalSession =>
  ({
    id: 's',
    status: 'running',
    alarm_at: null,
    record: { ...aRecord({ events }), status: 'running' },
  }) as unknown as RentalSession;

describe('more time', () => {
  test('counts from when the alarm rings, which a pause has moved', () => {
    const session = playing(
      anEvent('alarm_set', '19:00', { alarm_at: clock('20:00') }),
      anEvent('paused', '19:30'),
      anEvent('resumed', '19:45'),
    );
    // The pause of 15 minutes moves the alarm from 20:00 to 20:15. From there 30, 60 and 120
    // minutes are added, and the booking at 21:00 is only met by the last two.
    const { added, byClock } = timeChoices(session, clock('19:50'), clock('21:00'));
    expect(added.map(({ end, clashes }) => [end, clashes])).toEqual([
      [clock('20:45'), false],
      [clock('21:15'), true],
      [clock('22:15'), true],
    ]);
    // Five minutes are added before rounding up to a half hour, so that the first choice is never
    // just a moment away: 20:15 becomes 20:20, then 20:30.
    expect(byClock.map(({ end }) => end)).toEqual([clock('20:30'), clock('21:00'), clock('21:30')]);
  });

  test('after the time was up it counts from now, and says its price with taxes', () => {
    const session = playing(anEvent('alarm_set', '19:00', { alarm_at: clock('20:00') }));
    expect(timeChoices(session, clock('20:15'), null).added[1]).toEqual({
      minutes: 60,
      end: clock('21:15'),
      price: 33_000,
      clashes: false,
      isCut: false,
    });
  });

  test('who plays until the next guests come is in nobody’s way, though they began some seconds late', () => {
    // Minutes are rounded up, so the second choice ends at 21:00:20. It would clash only from
    // 21:01 on.
    const { byClock } = timeChoices(playing(), clock('20:15') + 20, clock('21:00'));
    expect(byClock.map(({ clashes }) => clashes)).toEqual([false, false, true]);
  });

  test('nobody pays for time after closing, which ends their game', () => {
    // The choices end at 22:00, 22:30 and 23:30, but each is priced up to 22:00. Ending exactly at
    // closing time isn't cut.
    const choices = timeChoices(playing(), clock('21:30'), null, clock('22:00'));
    expect(choices.added.map(({ price, isCut }) => [price, isCut])).toEqual([
      [16_500, false],
      [16_500, true],
      [16_500, true],
    ]);
    expect(choices.byClock.map(({ end }) => end)).toEqual([clock('22:00')]);
  });
});

describe('a package once more', () => {
  const sold = { price: 50_000, durationMin: 120, crossingMode: 'fixed', salesStartMin: 0, salesEndMin: 0 };
  // The mode and terms are set by hand on a plain session; extendChoices reads them to decide
  // whether the package can be bought again.
  const inPackage = (packageExtendMode: string, more: object = {}): RentalSession => {
    const session = playing();
    const terms = { ...session.record.terms, packageExtendMode, package: { ...sold, ...more } };
    return { ...session, record: { ...session.record, mode: 'package', terms } } as RentalSession;
  };

  // Only the hour of the text is read: 22:00 becomes minute 1.320 of the day.
  const onSaleUntil = (end: string) => ({
    salesDays: 127,
    salesStartMin: 600,
    salesEndMin: Number(end.slice(0, 2)) * 60,
  });

  // The first two hours end at 21:00, so the package would run until 23:00, for 50.000 and its
  // tax. In the last row sales stop at that very 21:00: it keeps its price, but the quick choices
  // go back to hours.
  test.each([
    ['choose', {}, 55_000, [{ minutes: 30 }, { minutes: 60 }]],
    ['package', {}, 55_000, [{ minutes: 120, extendAs: 'package' }]],
    ['hourly', {}, undefined, [{ minutes: 30 }, { minutes: 60 }]],
    // Nobody would cook its dishes again.
    ['package', { items: [{ key: 'tea:1' }] }, undefined, [{ minutes: 30 }, { minutes: 60 }]],
    // Bought at 19.00, it would begin again at 21.00.
    ['package', onSaleUntil('22:00'), 55_000, [{ minutes: 120, extendAs: 'package' }]],
    ['package', onSaleUntil('21:00'), 55_000, [{ minutes: 30 }, { minutes: 60 }]],
  ])('%s %j', (mode, more, price, quick) => {
    const session = inPackage(mode, more);
    const again = packageAgain(session, clock('20:00'), clock('22:00'));
    expect(again?.price).toBe(price);
    if (again) expect(again).toMatchObject({ end: clock('23:00'), clashes: true });
    expect(quickChoices(session, clock('20:00'))).toEqual(quick);
  });

  test('can be taken back, with its price, once the server has said when it had ended before', () => {
    const session = inPackage('package');
    const more = (payload: object) => {
      const added = anEvent('extended', '19:10', { minutes: 120, add: 'package', ...payload }, 'more');
      return { ...session, record: { ...session.record, events: [added] } };
    };
    // Without prior_alarm_at the end before is unknown, which isn't the same as null for open time
    // without an alarm.
    expect(lastAdded(more({}), clock('19:11'))).toBeNull();
    const told = more({ alarm_at: clock('23:00'), prior_alarm_at: clock('21:00') });
    expect(lastAdded(told, clock('19:11'))).toEqual({
      eventId: 'more',
      minutes: 120,
      end: clock('21:00'),
      price: 55_000,
    });
  });
});

test('no more is taken off than is left', () => {
  const session = playing(anEvent('alarm_set', '19:00', { alarm_at: clock('20:20') }));
  // Twenty minutes are left and at least one has to stay, so 19 is the most, and of the fixed
  // steps only 15 fits.
  expect(kurangiOptions(session, clock('20:00'))).toEqual({
    choices: [{ minutes: 15, end: clock('20:05') }],
    most: 19,
  });
  expect(kurangiOptions(playing(), clock('20:00')).most).toBe(0);
});

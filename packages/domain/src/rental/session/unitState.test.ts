/*
 * Checks which state, clock and amount a unit shows at 20:00. Units without a session are decided
 * by maintenance and the next booking, those with one by the session's status, its flags and its
 * events. The fixture's session starts at 19:00, so an hour has gone by in most cases. The last
 * ones cover what happens to the amount after a stop and with records that can't be priced or
 * read.
 */
import { expect, test } from 'vitest';
import { anEvent, aRecord, clock } from './record.fixture.ts';
import type { RentalRecordEvent } from './sessionRecord.ts';
import { type RentalUnitInput, type RentalUnitSession, rentalUnitState } from './unitState.ts';

function aUnit(over: Partial<RentalUnitInput> = {}): RentalUnitInput {
  return {
    now: clock('20:00'),
    maintenance: false,
    nextBooking: null,
    warningMinutes: 10,
    session: null,
    ...over,
  };
}

const bookingAt = (time: string, seated = false) => ({ nextBooking: { at: clock(time), seated } });

// Maintenance wins over a booking. Without a lead of its own, a booking 20 minutes ahead shows and
// one 40 minutes ahead doesn't, until the lead is set to 60. At the booked time it counts as late,
// unless the guests are seated.
test.each<[string, Partial<RentalUnitInput>]>([
  ['tersedia', {}],
  ['rusak', { maintenance: true, ...bookingAt('20:10') }],
  ['booking', bookingAt('20:20')],
  ['tersedia', bookingAt('20:40')],
  ['booking', { ...bookingAt('20:40'), bookingLeadMinutes: 60 }],
  ['terlambat', bookingAt('20:00')],
  ['menunggu', bookingAt('20:20', true)],
])('a unit without a session is "%s"', (state, over) => {
  expect(rentalUnitState(aUnit(over))).toMatchObject({ state, clock: null, amount: null });
});

const alarmTo = (time: string) => anEvent('alarm_set', '19:00', { alarm_at: clock(time) });
const up = { mode: 'up', seconds: 3600 };
/**
 * Goes below zero once the time is over: an alarm at 19:58 seen at 20:00 gives -120 seconds.
 */
const down = (minutes: number) => ({ mode: 'down', seconds: minutes * 60 });

// Exactly ten minutes left already warns. Once guests were asked, the clock counts to three
// minutes after the question and no longer to the alarm: asked at 19:59 leaves 2 minutes, asked at
// 19:50 is 7 over. A check reason shows only while the alarm hasn't passed, and a pause hides an
// alarm that has.
test.each<[string, object | null, Partial<RentalUnitSession>, RentalRecordEvent[]]>([
  ['main', up, {}, []],
  ['main', down(30), {}, [alarmTo('20:30')]],
  ['hampir_habis', down(10), {}, [alarmTo('20:10')]],
  ['waktu_habis', down(-2), {}, [alarmTo('19:58')]],
  ['waktu_habis', down(-2), { checkReason: 'long' }, [alarmTo('19:58')]],
  ['ditanyakan', down(2), {}, [alarmTo('19:58'), anEvent('asked', '19:59')]],
  ['ditanyakan', down(-7), {}, [alarmTo('19:45'), anEvent('asked', '19:50')]],
  ['perlu_dicek', up, { checkReason: 'long' }, [alarmTo('20:30')]],
  ['dijeda', up, { status: 'paused' }, [alarmTo('19:50'), anEvent('paused', '19:55')]],
  ['kuota_habis', up, { kuotaExhaustedAt: clock('19:55') }, []],
  ['dobel_mulai', up, { conflicted: true }, []],
  ['belum_ditagih', null, { status: 'stopped', unbilled: true }, []],
  ['belum_bayar', null, { status: 'stopped', orderStatus: 'partial_paid' }, []],
])('a session shows "%s" with the clock %j', (state, expected, over, events) => {
  const session = {
    status: 'running',
    stoppedAt: null,
    conflicted: false,
    unbilled: false,
    record: aRecord({ events }),
    ...over,
  };
  const view = rentalUnitState(aUnit({ session }));
  expect(view).toMatchObject({ state, clock: expected });
  expect(view.amountTaxIncl).toBe(view.amount);
  expect(view.amount).toBeGreaterThan(0);
});

const stopped = { status: 'stopped', stoppedAt: clock('19:30'), conflicted: false, unbilled: false };

test('a stopped session costs what it cost when it stopped, until it is paid', () => {
  const session = { ...stopped, orderStatus: 'open', record: aRecord() };
  // Pays for 19:00 to 19:30 only, although the unit is looked at half an hour later.
  expect(rentalUnitState(aUnit({ session })).amount).toBe(16_500);
  // Once paid, the session no longer counts and the unit looks just like a free one, with nothing
  // left of the clock or the amount.
  expect(rentalUnitState(aUnit({ session: { ...session, orderStatus: 'paid' } }))).toEqual({
    state: 'tersedia',
    icon: '○',
    clock: null,
    amount: null,
    amountTaxIncl: null,
    group: null,
  });
});

test('a session that can’t be priced keeps its state, one whose alarm can’t be read is refused', () => {
  const running = { ...stopped, status: 'running', stoppedAt: null };
  const unpriced = { ...running, record: aRecord({ mode: 'package' }) };
  expect(rentalUnitState(aUnit({ session: unpriced }))).toMatchObject({ state: 'main', amount: null });
  // The question lies a minute after the 20:00 at which the unit is read. Such a record throws,
  // whereas a failed price above merely leaves the amount null.
  const ahead = { ...running, record: aRecord({ events: [anEvent('asked', '20:01')] }) };
  expect(() => rentalUnitState(aUnit({ session: ahead }))).toThrow('rental_events_invalid');
});

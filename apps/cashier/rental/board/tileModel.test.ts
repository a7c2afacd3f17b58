/*
 * Checks what a unit's tile says for a given course of events at a given moment, and what the
 * to-do list, the counters and the agreed rate make of the same sessions. aSession wraps events in
 * a record whose play starts at 19:00, and tile hands it to rentalTileModel with defaults that a
 * test can override. Times are written as clock text and compared in seconds. With the fixture's
 * price a played hour comes to 33,000.
 */
import type { RentalEventPayload } from '@meradin/domain/rental/session/sessionRecord';
import type { RentalApproval } from '@meradin/wire/rental/rentalCorrections';
import { expect, test, vi } from 'vitest';
import { anEvent, aRecord, clock } from '../../../../packages/domain/src/rental/session/record.fixture';
import type { OutboxEntry } from '../../api/outbox/queue/entry';
import type { RentalBoard, RentalSession } from '../../api/rental/rentalBoard';
import { mergeRentalBoard } from '../session/mergeBoard';
import type { BillDue } from './billDue';
import { countKpis, kpiOfUnit } from './boardKpi';
import { bebasBerikutnya, perluTindakan } from './perluTindakan';
import { type RentalTileInput, rentalTileModel } from './tileModel';
import { agreedRate } from './useRentalTiles';

type Event = [type: string, at: string, payload?: RentalEventPayload];
/**
 * The session's status and the record's own are set apart: a status in the second argument changes
 * the session alone, and the record stays running unless record says otherwise. The cast lets
 * tests leave out fields they don't use.
 */
const aSession = (
  events: Event[] = [],
  { record, ...more }: Partial<Omit<RentalSession, 'record'>> & { record?: object } = {},
): RentalSession =>
  ({
    id: 'session',
    table_id: 'T1',
    order_id: 'bill',
    order_number: '0012',
    order_status: 'open',
    status: 'running',
    time_line_ids: [],
    players: [],
    stopped_at: null,
    record: {
      ...aRecord({ events: events.map((event) => anEvent(...event)) }),
      status: 'running',
      ...record,
    },
    ...more,
  }) as unknown as RentalSession;

/** Nothing was ordered yet. */
const tabDue: BillDue = Object.assign(() => 0, {
  // With nothing else on the bill, what is due equals the price of the time, so the sums below can
  // be read as time alone.
  withTime: (_bill: string, time: number) => time,
  back: () => 0,
  ofPlayers: () => 0,
});
/**
 * The unit's sessions stand in for the whole board too, so a bill shared with another unit shows
 * up just where a test passes boardSessions. As more is spread last, it can replace even nowSec.
 */
const tile = (now: string, sessions: RentalSession[], more: Partial<RentalTileInput> = {}) =>
  rentalTileModel({
    tableId: 'T1',
    sessions,
    boardSessions: sessions,
    nowSec: clock(now),
    maintenanceNote: null,
    tabDue,
    ratePerHourNow: 30_000,
    nextBooking: null,
    hours: null,
    ...more,
  });

const alarm = (at: string) => ({ alarm_at: clock(at) });

test.each<[string, string, Event[], Partial<RentalSession>, string, object]>([
  ['open time', '20:00', [], {}, 'main', { kind: 'clock_up', seconds: 3_600 }],
  [
    'an alarm ahead',
    '19:30',
    [['alarm_set', '19:00', alarm('20:00')]],
    {},
    'main',
    { kind: 'remaining', seconds: 1_800 },
  ],
  [
    'free play before the guests of the next morning',
    '20:00',
    [['alarm_set', '19:00', { alarm_at: clock('19:00') + 15 * 3_600, reason: 'booking' }]],
    {},
    'main',
    { kind: 'clock_up', seconds: 3_600 },
  ],
  [
    'free play before guests of this evening',
    '20:00',
    [['alarm_set', '19:00', { alarm_at: clock('21:00'), reason: 'booking' }]],
    {},
    'main',
    { kind: 'remaining', seconds: 3_600 },
  ],
  [
    'time that is up',
    '20:02',
    [['alarm_set', '19:00', alarm('20:00')]],
    {},
    'waktu_habis',
    { kind: 'over', seconds: 120 },
  ],
  [
    'a guest who was asked',
    '20:04',
    [
      ['alarm_set', '19:00', alarm('20:00')],
      ['asked', '20:02'],
    ],
    {},
    'ditanyakan',
    { kind: 'over', seconds: 240 },
  ],
  [
    'nobody has answered',
    '20:06',
    [
      ['alarm_set', '19:00', alarm('20:00')],
      ['asked', '20:02'],
    ],
    {},
    'waktu_habis',
    { kind: 'over', seconds: 360 },
  ],
  [
    'a pause, in which the alarm waits',
    '20:30',
    [
      ['alarm_set', '19:00', alarm('20:00')],
      ['paused', '19:30'],
    ],
    { status: 'paused' },
    'dijeda',
    { kind: 'paused', seconds: 3_600 },
  ],
  ['twelve hours without a word', '31:00', [], {}, 'perlu_dicek', { kind: 'clock_up', seconds: 43_200 }],
  [
    'paid up to the bill',
    '20:30',
    [],
    { status: 'stopped', stopped_at: clock('20:00'), order_status: 'closed' },
    'tersedia',
    { kind: 'rate' },
  ],
  [
    'a bill that waits',
    '20:30',
    [],
    { status: 'stopped', stopped_at: clock('20:00') },
    'belum_bayar',
    { kind: 'waiting', seconds: 1_800 },
  ],
])('%s', (_what, now, events, more, state, line3) => {
  // 31:00 means twelve hours after the start, on the next day, so it is worked out by adding
  // 43,200 seconds to 19:00.
  const at = now === '31:00' ? clock('19:00') + 43_200 : clock(now);
  // The 20:00 is a filler: nowSec in the overrides replaces it.
  expect(tile('20:00', [aSession(events, more)], { nowSec: at })).toMatchObject({ state, line3 });
});

/**
 * Fifteen hours after 19:00 is 10:00 the next morning. The reason marks an alarm set for other
 * guests, not an end that these have chosen.
 */
const tomorrowsGuests = { alarm_at: clock('19:00') + 15 * 3_600, reason: 'booking' };
// Closing at 22:00 comes before the alarm at 22:35, so at 21:00 there are 3,600 seconds left and
// not 5,700. At 21:55 the 300 left are within the ten minutes of warning. The last game counts up
// from 19:00, which makes 10,500.
test.each<[string, string, RentalEventPayload, string, object]>([
  ['time until 22.35', '21:00', alarm('22:35'), 'main', { kind: 'remaining', seconds: 3_600 }],
  ['time until 22.35', '21:55', alarm('22:35'), 'hampir_habis', { kind: 'remaining', seconds: 300 }],
  [
    'no end before tomorrow’s guests',
    '21:55',
    tomorrowsGuests,
    'main',
    { kind: 'clock_up', seconds: 10_500 },
  ],
])('a hall that closes at 22.00, and a game with %s, at %s', (_what, now, end, state, line3) => {
  // Seven equal days keep the result free of the weekday on which the fixture's date falls. 1320
  // minutes after midnight is 22:00.
  const hours = [1, 2, 3, 4, 5, 6, 7].map((weekday) => ({
    weekday,
    open_min: 600,
    close_min: 1320,
    closed: false,
  }));
  const { terms } = aRecord();
  // The terms are copied and not replaced, so the rest of the fixture's rules still hold. The
  // cutoff mode is what lets closing time end this game.
  const game = aSession([['alarm_set', '19:00', end]], {
    record: { terms: { ...terms, cutoffMode: 'auto_stop', warningMinutes: 10 } },
  });
  expect(tile(now, [game], { hours })).toMatchObject({ state, line3 });
});

test('two starts on one unit show both, and two units on one bill its whole sum', () => {
  // The second start is conflicted but still counts as live, which is why the figure is 2.
  const second = aSession([], { id: 'other', status: 'conflicted' });
  expect(tile('20:00', [aSession(), second])).toMatchObject({
    state: 'dobel_mulai',
    right: { kind: 'count', n: 2 },
  });
  // Both sessions have the same order_id, so one hour on each unit makes 33,000 + 33,000 = 66,000.
  // The board holds its own copy of the first session, which must be known by its id or it would
  // count twice.
  const elsewhere = aSession([], { id: 'other', table_id: 'T2' });
  expect(tile('20:00', [aSession()], { boardSessions: [aSession(), elsewhere] })).toMatchObject({
    billMerged: { order: '0012', units: 2 },
    right: { minor: 66_000 },
  });
});

test('a discount that guests have been given is off the sum at once', () => {
  const full = tile('21:00', [aSession()]).right as { minor: number };
  // The discount was given ten minutes into the game, yet it takes a tenth off the whole sum,
  // those first minutes included. Comparing with the full price keeps the test independent of the
  // rate.
  const given = aSession([['discount_held', '19:10', { kind: 'percent', value: 10 } as never]]);
  expect(tile('21:00', [given]).right).toEqual({ kind: 'money', minor: full.minor * 0.9 });
});

test('players who pay together owe their one bill once', () => {
  const player = (id: string, order_id: string) => ({
    id,
    order_id,
    status: 'playing',
    ticket_end_at: null,
    ring_at: null,
  });
  const players = [player('1', 'shared'), player('2', 'shared'), player('3', 'own')];
  const open = aSession([], { record: { mode: 'open_table' }, players } as never);
  // The sum is made up, so the test shows that the tile passes on what ofPlayers returns without
  // adding the session's own time.
  const ofPlayers = vi.fn().mockReturnValue(49_500);
  // A new function is the target because Object.assign changes its first argument; with tabDue
  // there, the other tests would get this mock too.
  const due = Object.assign(() => 0, tabDue, { ofPlayers });
  expect(tile('20:00', [open], { tabDue: due }).right).toEqual({ kind: 'money', minor: 49_500 });
  // The shared bill is passed twice, once for each player on it. Counting it once is left to
  // ofPlayers.
  expect(ofPlayers).toHaveBeenCalledWith(
    ['shared', 'shared', 'own'].map((orderId) => ({ orderId, overtime: 0 })),
  );
});

test('a table tells whose ticket ran out first, but not of those who have paid since', () => {
  const player = (label: string, end: string, left: string | null = null) => ({
    id: label,
    label,
    order_id: label,
    status: 'playing',
    ticket_end_at: clock(end),
    ring_at: clock(end),
    left_at: left && clock(left),
  });
  // Eko's ticket ended first, at 19:30, and would lead if leaving at 19:45 didn't take him out,
  // although his status still says playing.
  const players = [player('Dewi', '19:50'), player('Tono', '19:40'), player('Eko', '19:30', '19:45')];
  const table = tile('20:00', [aSession([], { record: { mode: 'open_table' }, players } as never)]);
  expect(table).toMatchObject({ state: 'waktu_habis', line3: { kind: 'players', n: 2 } });
  const [row] = perluTindakan([table]).rows;
  // At 20:00 Tono is 1,200 seconds over and Dewi 600, so Tono leads and Dewi is the one other.
  expect(row).toMatchObject({ seconds: 1_200, ticket: { lead: 'Tono', others: 1 } });
});

test('what can’t be read asks for somebody’s eyes instead of failing', () => {
  // A resume without a pause before it can't be priced. The session must stay on the tile all the
  // same, or the unit would look free.
  const torn = aSession([['resumed', '19:30']]);
  expect(tile('20:00', [torn])).toMatchObject({ state: 'main', check: true, right: { kind: 'unknown' } });
});

// Both cases start from an event still in the outbox. A check of false shows that the merged
// events can be read in order.
test.each<[string, Event[], string, object]>([
  ['an alarm', [], 'alarm_set', { state: 'main', line3: { kind: 'remaining', seconds: 3_600 } }],
  ['the end of a pause', [['paused', '19:00']], 'resume', { state: 'main' }],
])('%s is read while it waits, though the server’s clock is ahead', (_, events, type, says) => {
  // The device's time is two seconds before the session starts, and before the pause in the second
  // case. Taken as it stands, the event would come too early for the rules.
  const entry = {
    kind: 'rentalEvent',
    sessionId: 'session',
    clientEventId: 'waits',
    body: { type, device_time: clock('19:00') - 2, ...alarm('20:00') },
  } as unknown as OutboxEntry;
  const board = { outlet_id: 'o', sessions: [aSession(events)] } as unknown as RentalBoard;
  const { sessions } = mergeRentalBoard(board, [entry], {
    nowSec: clock('19:00'),
    lastSyncedAt: null,
    online: true,
    myDeviceId: 'till',
    offlinePrimaryDeviceId: null,
  });
  expect(tile('19:00', sessions)).toMatchObject({ check: false, right: { kind: 'money' }, ...says });
});

const booked = (at: string, more = {}) => {
  // By default the guests haven't arrived and have paid nothing ahead; a case changes just what it
  // is about.
  const booking = { id: 'b', at: clock(at), name: 'Ratna', seated: false, startAt: null, dp: 0, ...more };
  return { nextBooking: booking, cleaningBufferMin: 15 };
};

// For a booking at 19:00 with 15 minutes of cleaning, the unit is free until 18:45. At 18:31 the
// booking is less than 30 minutes off and takes over the tile, and at 19:14 it is 14 minutes, or
// 840 seconds, late. Guests who are seated at 18:50 have 600 seconds to go.
test.each([
  [
    'free until it is cleaned',
    '18:20',
    {},
    'tersedia',
    { kind: 'free_until', at: clock('18:45'), perHour: 30_000 },
  ],
  ['soon', '18:31', {}, 'booking', { kind: 'booking_at' }],
  ['late', '19:14', {}, 'terlambat', { kind: 'late', seconds: 840 }],
  ['here already', '18:50', { seated: true }, 'menunggu', { kind: 'seated', seconds: 600 }],
])('a booked unit: %s', (_what, now, more, state, line3) => {
  expect(tile(now, [], booked('19:00', more))).toMatchObject({ state, line3 });
});

test('what guests still owe whose time was voided keeps their unit from looking free', () => {
  const leftBill = { orderId: 'bill', since: clock('19:00') };
  // There is no session left to price, so the sum comes from calling tabDue itself and not
  // withTime.
  const due = Object.assign(() => 8_800, tabDue);
  const left = tile('19:30', [], { leftBill, tabDue: due });
  expect(left).toMatchObject({ state: 'belum_bayar', leftBill, right: { minor: 8_800 } });
  expect(perluTindakan([left]).rows).toMatchObject([{ action: 'pay', amount: 8_800, seconds: 1_800 }]);
  // The default tabDue gives 0 for the same bill: with nothing to pay or return, it doesn't hold
  // the unit.
  expect(tile('19:30', [], { leftBill }).state).toBe('tersedia');
});

test('who hasn’t paid stays in the list when others play there already', () => {
  // It needs a bill of its own. On the order of those who play now it would be taken as already
  // told by the tile. Half an hour comes to 16,500.
  const gone = aSession([], {
    id: 'gone',
    order_id: 'theirs',
    status: 'stopped',
    stopped_at: clock('19:30'),
  });
  const busy = tile('20:00', [aSession([], { table_id: 'T1' }), gone]);
  expect(busy.state).toBe('main');
  expect(perluTindakan([busy], { nowSec: clock('20:00') }).rows).toMatchObject([
    { action: 'pay', state: 'belum_bayar', sessionId: 'gone', seconds: 1_800, amount: 16_500 },
  ]);
  // A start that was refused leaves no session behind, so the list learns of it from this argument
  // and not from the tile.
  const refused = [{ tableId: 'T1', startedAt: clock('17:00') }];
  expect(perluTindakan([tile('20:00', [])], { refused }).rows).toMatchObject([{ action: 'missed' }]);
});

test('a unit is free whose guests pay next door, but not one where guests sit before their game', () => {
  const stopped = aSession([], { status: 'stopped', stopped_at: clock('20:00') });
  expect(tile('20:10', [stopped]).state).toBe('belum_bayar');
  // The same stopped session as above, but it is now known to be collected with others, so it no
  // longer holds the unit.
  expect(tile('20:10', [stopped], { collectedElsewhere: new Set(['session']) }).state).toBe('tersedia');
  // These guests have a bill but no session and no booking. Their wait counts from 19:50, which
  // makes 600 seconds at 20:00.
  const seatedBill = { orderId: 'meal', since: clock('19:50'), name: 'Eko' };
  const due = Object.assign(() => 52_900, tabDue);
  expect(tile('20:00', [], { seatedBill, tabDue: due })).toMatchObject({
    state: 'menunggu',
    line3: { seconds: 600 },
    right: { kind: 'money', minor: 52_900 },
  });
});

test('whoever has booked a unit that is out of order needs another', () => {
  const nextBooking = {
    id: 'eko',
    at: clock('20:00'),
    name: 'Eko',
    seated: false,
    startAt: null,
    dp: 100_000,
  };
  // At 19:00 the booking is an hour away and asks for nothing yet. At 19:40 it is within 30
  // minutes, so the list names the guest.
  const needs = (now: string) =>
    perluTindakan([tile(now, [], { maintenanceNote: 'Hujan', nextBooking })]).rows;
  expect([needs('19:00'), needs('19:40')]).toMatchObject([
    [],
    [{ state: 'rusak', booking: { name: 'Eko' } }],
  ]);
});

test('guests who have paid more ahead than they owe get the rest back', () => {
  // The time line marks the hour as already on the bill. Without it 33,000 would still be due, and
  // money to return is looked up just when nothing is due.
  const stopped = aSession([], { status: 'stopped', stopped_at: clock('20:00'), time_line_ids: ['time'] });
  const paid = Object.assign(() => 0, tabDue, { back: () => 100_000 });
  const left = tile('20:10', [stopped], { tabDue: paid });
  expect(perluTindakan([left]).rows).toMatchObject([{ action: 'pay', amount: null, back: 100_000 }]);
  expect(kpiOfUnit(left)).toBe('lebihBayar');
});

test('time that closing has ended stays in the list when others play there already', () => {
  // Being unbilled moves the session from the unpaid bills to the time that still has to be
  // billed, so the row asks to bill and not to pay.
  const last = { id: 'last', order_id: 'theirs', status: 'stopped', unbilled: true } as const;
  const busy = tile('20:00', [aSession(), aSession([], { ...last, stopped_at: clock('19:30') })]);
  expect(busy.state).toBe('main');
  expect(perluTindakan([busy], { nowSec: clock('20:00') }).rows).toMatchObject([
    { action: 'bill', state: 'belum_ditagih', sessionId: 'last', amount: 16_500 },
  ]);
});

test('lists first whose time is up, then who hasn’t paid, then whose time ends soonest', () => {
  // Units are read at different moments so that they differ in urgency: five has 300 seconds left,
  // two has 120, and over is a minute past its alarm. The helper tile names its unit T1, hence the
  // tableId put on afterwards.
  const unit = (tableId: string, now: string, alarmAt: string, more = {}) => {
    const terms = { ...aRecord().terms, warningMinutes: 10 };
    const session = aSession([['alarm_set', '19:00', alarm(alarmAt)]], { ...more, record: { terms } });
    return { ...tile(now, [session]), tableId };
  };
  const tiles = [
    unit('five', '19:55', '20:00'),
    unit('two', '19:58', '20:00'),
    unit('over', '20:01', '20:00'),
    unit('unpaid', '20:15', '21:00', { status: 'stopped', stopped_at: clock('20:00') }),
  ];
  // The approvals expire in the reverse of their order here, at 9, 8 and 7. The one for elsewhere
  // has no tile and gets no row.
  const asked = ['five', 'unpaid', 'elsewhere'].map((table_id, at) => ({ table_id, expires_at: 9 - at }));
  const { rows, count } = perluTindakan(tiles, { approvals: asked as RentalApproval[] });
  // Five stands before two for its approval and after two for its time, which ends later. The
  // count of 4 is of units, not of the six rows.
  const order = ['over', 'unpaid', 'unpaid', 'five', 'two', 'five'];
  expect([rows.map(({ tableId }) => tableId), count]).toEqual([order, 4]);
  expect(countKpis(tiles.map(kpiOfUnit))).toMatchObject({ terisi: 3, belumBayar: 1, tersedia: 0 });
  // The unpaid unit has an alarm at 21:00, but a stopped session rings no more. So 20:00 is the
  // next end, and after it there is none.
  expect(bebasBerikutnya(tiles, clock('19:50'))).toMatchObject({ at: clock('20:00') });
  expect(bebasBerikutnya(tiles, clock('20:30'))).toBeNull();
});

test('an hour costs guests what it did when they began or moved', () => {
  const at = clock('20:00');
  const session = aSession();
  expect(agreedRate(session, at)).toBe(33_000);
  const { snapshot } = session.record;
  // The copy leaves the session's own snapshot as it was, so a price of 60,000 can reach the
  // result through the move alone. It comes out as 66,000, a tenth more, just as the first rate
  // includes what is added to the price.
  const dearer = {
    ...snapshot,
    windows: snapshot.windows.map((each) => ({ ...each, pricePerHour: 60_000 })),
  };
  expect(agreedRate(aSession([['moved', '19:30', { snapshot: dearer }]]), at)).toBe(66_000);
});

test('guests who haven’t spent the minimum yet are told by the tile what stopping would cost', () => {
  const minSpend = { amount: 100_000, basis: 'hour', nett: false };
  // Without an order the tile shows time alone. Three hours at a minimum of 100,000 make 300,000,
  // and with the tenth on top 330,000.
  const session = aSession([], { order_id: null, record: { terms: { ...aRecord({}).terms, minSpend } } });
  expect(tile('22:00', [session]).right).toEqual({ kind: 'money', minor: 330_000 });
  const shared = { ...session, order_id: 'bill' };
  // On one bill the minimum counts for both units, which doubles the sum to 660,000.
  const boardSessions = [shared, { ...shared, id: 'other', table_id: 'T2' }];
  expect(tile('22:00', [shared], { boardSessions }).right).toEqual({ kind: 'money', minor: 660_000 });
});

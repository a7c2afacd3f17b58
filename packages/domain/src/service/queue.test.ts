/*
 * Checks the walk-in queue on one fixed day, from numbers and unsent changes to who is busy, how
 * long each one waits and who should take the next customer. The small builders make entries and
 * views with defaults, and timesAt wraps a view with a clock and two people at work. Tests of
 * unsent changes lay writes and sales over a view; those of times read serving states, on which
 * both the waits and the suggestion rest.
 */
import { expect, test } from 'vitest';
import {
  applyQueueWrites,
  nextQueueNo,
  type QueueEntry,
  type QueueView,
  type QueueWrite,
  queueSections,
  queueToday,
} from './queue.ts';
import { estimateWaits, type QueueTimes, roundEta, servingStates, suggestStaff } from './queueTimes.ts';

/** On the day of the tests. */
const at = (clock: string) => `2026-03-20T${clock}:00.000Z`;

/**
 * Entries made without a time all joined at 09:00, so their number decides who is first.
 */
const entry = (queue_no: number, more: Partial<QueueEntry> = {}): QueueEntry => ({
  id: `e${queue_no}`,
  outlet_id: 'o',
  business_date: '2026-03-20',
  queue_no,
  customer_name: null,
  customer_id: null,
  wanted_staff_id: null,
  wanted_item_ids: ['cut'],
  status: 'waiting',
  joined_at: at('09:00'),
  called_at: null,
  called_staff_id: null,
  called_device_id: null,
  order_id: null,
  ended_at: null,
  end_reason: null,
  flags: [],
  ...more,
});
const viewOf = (entries: QueueEntry[], more: Partial<QueueView> = {}): QueueView => ({
  business_date: '2026-03-20',
  number_start: 1,
  entries,
  stale_open: [],
  busy: [],
  ...more,
});
/**
 * Andi is listed before Budi, which settles ties between them. With no pay timing set, how soon
 * somebody paid after the call decides whether they are still being served.
 */
const timesAt = (clock: string, view: QueueView, more: Partial<QueueTimes> = {}): QueueTimes => ({
  working: [{ id: 'andi' }, { id: 'budi' }],
  view,
  nowMs: Date.parse(at(clock)),
  // Any other item has no known duration and counts with the fallback of 40 minutes.
  durationOf: (id) => (id === 'cut' ? 30 : undefined),
  fallbackMin: 40,
  payTiming: null,
  ...more,
});
const calledTo = (called_staff_id: string, clock: string, more: Partial<QueueEntry> = {}) => ({
  status: 'called',
  called_staff_id,
  called_at: at(clock),
  ...more,
});

// The next number is one above the highest, but at least the first number and at most 9999, where
// it then stays.
test.each([
  [[], 1, 1],
  [[7], 1, 8],
  [[12], 50, 50],
  [[9999], 1, 9999],
])('after %j, with a first number of %i, comes %i', (numbers, number_start, next) => {
  expect(
    nextQueueNo(
      viewOf(
        numbers.map((no) => entry(no)),
        { number_start },
      ),
    ),
  ).toBe(next);
});

test('what this till did shows before the server knows it', () => {
  const join = (entryId: string, body = {}): QueueWrite => ({ op: 'join', entryId, at: at('10:00'), body });
  const served = entry(3, { status: 'served' });
  const view = viewOf([entry(7), entry(2), served], { stale_open: [entry(1, { status: 'called' })] });
  // "new" gets 7 + 1 = 8, while "told" keeps the number it brings. Joining e7 again changes
  // nothing, and ending e3 neither, as it is served already; hence it isn't pending. The sale
  // alone makes e2 served, even with an empty list of work.
  const after = applyQueueWrites(
    view,
    [
      join('new'),
      join('e7'),
      join('told', { queue_no: 20 }),
      { op: 'call', entryId: 'e7', at: at('10:01'), body: { staff_id: 'budi' } },
      { op: 'end', entryId: 'e3', at: at('10:02'), body: { status: 'left' } },
      { op: 'end', entryId: 'e1', at: at('10:02'), body: { status: 'left' } },
    ],
    new Map([['e2', []]]),
  );
  expect(after.entries.map(({ id, queue_no, status, pending }) => [id, queue_no, status, pending])).toEqual([
    ['e7', 7, 'called', true],
    ['e2', 2, 'served', true],
    ['e3', 3, 'served', undefined],
    ['new', 8, 'waiting', true],
    ['told', 20, 'waiting', true],
  ]);
  // e1 is in no list of today, but its end takes it off the open ones of earlier days.
  expect(after.stale_open).toEqual([]);
  expect(queueSections(after).waiting.map(({ id }) => id)).toEqual(['new', 'told']);
});

test('without the server, the new day begins with its own queue and number', () => {
  const join = (entryId: string, time: string): QueueWrite => ({ op: 'join', entryId, at: time, body: {} });
  const yesterday = viewOf([entry(7), entry(8, calledTo('andi', '10:00'))], { number_start: 5 });
  const today = { today: '2026-03-21', dayOf: (time: string) => time.slice(0, 10) };
  const writes = [join('late', at('11:00')), join('first', '2026-03-21T09:00:00.000Z')];
  const told = { writes, servedBySale: new Map() };
  // The late join is first laid over yesterday's queue and goes with it, as does e7, who still
  // waited. Only e8, who was called, is carried over, and with no entries left the numbers begin
  // at 5 again.
  const now = queueToday(yesterday, told, today);
  expect(now.entries.map(({ id, queue_no }) => [id, queue_no])).toEqual([['first', 5]]);
  expect(now.stale_open.map(({ id }) => id)).toEqual(['e8']);
  // Nor does what waits to be sent since yesterday belong to today's queue of the server.
  const fresh = viewOf([], { business_date: '2026-03-21' });
  expect(queueToday(fresh, told, today).entries.map(({ id }) => id)).toEqual(['first']);
});

// The cut is planned until 10:30 and the clock says 10:25. Paying after 3 minutes is below the
// limit of five and counts as paid first, so 5 minutes are left; paying after 20 ends the service
// then. A settled pay timing overrides this guess.
test.each([
  ['paid at once, the service still runs', '10:03', null, { withNo: 4, minutesLeft: 5 }],
  ['paid at the end, they are free', '10:20', null, { busy: false, freeSinceMs: Date.parse(at('10:20')) }],
  ['where everybody pays after it, they are free', '10:03', 'pay_after', { busy: false }],
  ['where everybody pays before it, it still runs', '10:20', 'pay_first', { busy: true, minutesLeft: 5 }],
] as const)('a haircut that began at 10: %s', (_, paid, payTiming, state) => {
  const view = viewOf([entry(4, calledTo('andi', '10:00', { status: 'served', ended_at: at(paid) }))]);
  expect(servingStates(timesAt('10:25', view, { payTiming })).get('andi')).toMatchObject(state);
});

test('who helps is taken like whoever was called, for as long as the bill says', () => {
  // These times are taken as they are, instead of the 30 minutes of a cut.
  const served_by = ['andi', 'budi'].map((staff_id) => ({ staff_id, until: at('11:30') }));
  const view = viewOf([
    entry(4, calledTo('andi', '10:00', { status: 'served', ended_at: at('10:03'), served_by })),
  ]);
  const [andi, budi] = [...servingStates(timesAt('10:40', view)).values()];
  expect([andi, budi]).toMatchObject(Array(2).fill({ busy: true, withNo: 4, minutesLeft: 50 }));
  // The minute that a screen shows may be a little older than the call.
  expect(servingStates(timesAt('09:59', view)).get('budi')?.minutesLeft).toBe(90);
  expect(servingStates(timesAt('11:40', view)).get('budi')).toMatchObject({
    busy: false,
    freeSinceMs: Date.parse(at('11:30')),
  });
});

test('who helps on a sale that the server doesn’t have yet is taken, too', () => {
  const sold = ['andi', 'budi'].map((staff_id) => ({ staff_id, item_id: 'cut' }));
  const called = viewOf([entry(4, calledTo('andi', '10:00'))]);
  // The sale marks the entry as served and, lacking an end, sets that to the time of the call. It
  // so counts as paid first, and both are taken until 10:30.
  const view = applyQueueWrites(called, [], new Map([[called.entries[0]!.id, sold]]));
  const states = servingStates(timesAt('10:10', view));
  expect(['andi', 'budi', 'candra'].map((id) => states.get(id)?.busy ?? false)).toEqual([true, true, false]);
});

test('each one who waits hears of whoever is free first, or of whom they want', () => {
  const view = viewOf([
    entry(1, calledTo('andi', '10:00')),
    entry(2),
    entry(3, { wanted_staff_id: 'andi', joined_at: at('09:05') }),
    entry(4, { joined_at: at('09:10'), wanted_item_ids: [] }),
    entry(5, { joined_at: at('09:15') }),
    entry(6, { wanted_staff_id: 'candra', joined_at: at('09:20') }),
  ]);
  // Each one placed moves on when their server is free. Andi is free at 10:30 and Budi now: e2
  // takes Budi until 10:40, e3 Andi until 11:00, e4 Budi until 11:20 with the fallback of 40
  // minutes, and e5 Andi until 11:30.
  const waits = estimateWaits(timesAt('10:10', view));
  expect([...waits].map(([id, wait]) => [id, wait?.staffId, wait?.waitMin])).toEqual([
    ['e2', 'budi', 0],
    ['e3', 'andi', 20],
    ['e4', 'budi', 30],
    ['e5', 'andi', 50],
    ['e6', undefined, undefined],
  ]);
  // Whoever stands in the door hears it before they take a number.
  const joining = { id: 'new', wanted_staff_id: 'andi', wanted_item_ids: [] };
  // Placed after all who wait, so Andi's 11:30 is 80 minutes away.
  expect(estimateWaits(timesAt('10:10', view), joining).get('new')?.waitMin).toBe(80);
});

test('a haircut that takes longer than thought delays whoever is next, not those after them', () => {
  const view = viewOf([entry(1, calledTo('andi', '09:00')), entry(2), entry(3, { joined_at: at('09:05') })]);
  // Andi should have been done at 09:30. The end is moved up to now, and only the first one placed
  // after it is told of the delay.
  const waits = estimateWaits(timesAt('10:00', view, { working: [{ id: 'andi' }] }));
  expect([waits.get('e2')?.overdue, waits.get('e3')?.overdue]).toEqual([true, false]);
});

// Somebody who has served nobody counts as free since time zero, ahead of Andi, free since 09:30.
// Where both are busy the planned end decides: 10:10 for Budi, 10:20 for Andi.
test.each([
  [
    'whoever has served nobody yet',
    [entry(1, calledTo('andi', '09:00', { status: 'served', ended_at: at('09:30') }))],
    null,
    'budi',
  ],
  [
    'whoever is done first',
    [entry(1, calledTo('andi', '09:50')), entry(2, calledTo('budi', '09:40'))],
    null,
    'budi',
  ],
  ['whom they want, though busy', [entry(1, calledTo('andi', '09:50'))], 'andi', 'andi'],
  ['nobody, where whom they want isn’t there', [], 'candra', null],
])('the next one is called to %s', (_, entries, wanted_staff_id, staffId) => {
  const wish = { wanted_staff_id, wanted_item_ids: ['cut'] };
  expect(suggestStaff(wish, timesAt('10:00', viewOf(entries)))).toBe(staffId);
});

test('nobody is called to whoever is expected elsewhere before they would be done', () => {
  const met = (staff_id: string, from: string, until: string) => ({
    staff_id,
    name: 'Rina',
    fromMs: Date.parse(at(from)),
    untilMs: Date.parse(at(until)),
  });
  const wish = entry(1, { wanted_staff_id: null });
  // The suggestion and the estimate are worked out separately, so both are returned to show that
  // they name the same person.
  const suggested = (...appointments: ReturnType<typeof met>[]) => {
    const times = timesAt('10:00', viewOf([wish]), { appointments });
    const { staffId, waitMin } = estimateWaits(times).get('e1')!;
    return [suggestStaff(wish, times), staffId, waitMin];
  };
  // A cut from 10:00 ends at 10:30, just as the appointment begins, which is no clash. From 10:20
  // it would be one, and Andi could begin only at 11:00.
  expect(suggested(met('andi', '10:30', '11:00'))).toEqual(['andi', 'andi', 0]);
  expect(suggested(met('andi', '10:20', '11:00'))).toEqual(['budi', 'budi', 0]);
  // Budi's is late; there is time for a haircut between Andi's two.
  expect(
    suggested(met('andi', '10:20', '10:40'), met('andi', '11:10', '12:00'), met('budi', '09:50', '10:50')),
  ).toEqual(['andi', 'andi', 40]);
});

test('waits are told in steps of five minutes', () => {
  // Rounds to the nearest five, but anything above zero is at least 5: 7 / 5 = 1.4 gives 5, 8 / 5
  // = 1.6 gives 10.
  expect([0, 1, 7, 8, 12, 13].map(roundEta)).toEqual([0, 5, 5, 10, 10, 15]);
});

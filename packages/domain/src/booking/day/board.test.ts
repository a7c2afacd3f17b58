/*
 * Checks the board on small fixture days: which services join into one block, which state and
 * prepaid amount a block shows, how full a column is, how blocks share lanes and which hours are
 * drawn. The helpers at the top turn a clock time into a query and a day into lists of blocks per
 * person. One case goes on to hand the columns to agendaGroups, so it covers the step from board
 * to list as well.
 */
import { expect, test } from 'vitest';
import { agendaGroups } from './agenda.ts';
import { blockState, boardColumns, boardWindow, inLanes } from './board.ts';
import { aBooking, aDay, DATE, ms } from './day.fixture.ts';
import type { DayRecord } from './types.ts';

/**
 * No own till is given here, so the busy rows of the day count just as they stand.
 */
const query = (clock: string) => ({
  date: DATE,
  nowMs: ms(clock),
  graceMin: 10,
  ownBusy: null,
  ownDeviceId: null,
  ownDeviceName: '',
});
const blocksOf = (day: DayRecord, clock = '08:00') =>
  boardColumns(day, query(clock)).map(({ blocks }) => blocks);

/**
 * Only the start of the second service varies; the first ends at 10:30 and the second at 11:15.
 */
const two = (second: string) =>
  aBooking('rina', [
    { from: '10:00', to: '10:30' },
    { from: second, to: '11:15', name: 'Keramas' },
  ]);
// The limit belongs to the visit: 10:45 is exactly 15 minutes after 10:30 and still joins, 10:46
// opens a second block.
test.each([
  ['10:45', [['Potong', 'Keramas']]],
  ['10:46', [['Potong'], ['Keramas']]],
])('services that begin by %s are one visit', (second, expected) => {
  // Index 0 is Andi, who comes first in the fixture's staff and has every line that names nobody
  // else.
  expect(blocksOf(aDay([two(second)]))[0]!.map(({ services }) => services)).toEqual(expected);
});

const rina = aBooking('rina', [{ from: '10:00', to: '11:00' }]);
// With 10 minutes of grace, 10:10 is already late. The later rows fix the order of precedence: a
// conflict beats lateness, arrival beats a conflict, and a queued change beats arrival.
test.each([
  ['10:09', {}, 'booked'],
  ['10:10', {}, 'late'],
  ['10:10', { conflicted: true }, 'conflicted'],
  ['10:10', { conflicted: true, status: 'arrived' }, 'arrived'],
  ['10:10', { pending: 'queued', status: 'arrived' }, 'queued'],
] as const)('at %s, %o is "%s"', (clock, more, expected) => {
  expect(blockState({ ...rina, ...more }, ms(clock), 10)).toBe(expected);
});

// The amount paid is the same in each row. An order_id brings it down to 0, unless dp_waits is set
// as well.
test.each([
  [{ status: 'booked' }, 50_000],
  [{ status: 'arrived', order_id: 'bill' }, 0],
  [{ status: 'arrived', order_id: 'bill', dp_waits: true }, 50_000],
] as const)('a visit that is %o says what was paid ahead and no bill has used: %i', (more, expected) => {
  const [blocks] = blocksOf(aDay([{ ...rina, ...more, dp_paid: 50_000 }]));
  expect(blocks![0]!.dpPaid).toBe(expected);
});

test('who helps is drawn there, but only whoever serves is busy', () => {
  const day = aDay([aBooking('rina', [{ from: '09:00', to: '12:00', assistant_staff_id: 'budi' }])]);
  const [andi, budi] = boardColumns(day, query('08:00'));
  // Open from 9 to 21 gives 720 minutes for each of them. The three hours count as 180 for Andi
  // and as nothing for Budi.
  expect([andi!.utilisation, budi!.utilisation]).toEqual([
    { available_min: 720, filled_min: 180 },
    { available_min: 720, filled_min: 0 },
  ]);
  expect(budi!.blocks).toMatchObject([{ assistant: true, name: 'rina' }]);
});

test('who has served customers without an appointment was busy, also after they have gone', () => {
  const day = aDay([aBooking('rina', [{ from: '09:00', to: '10:00' }])]);
  const { date } = query('15:00');
  // The row of another date has to be ignored: 60 booked minutes and 45 served ones make 105, not
  // 405.
  const served = [
    { date, staff_id: 'andi', minutes: 45 },
    { date: '2020-01-01', staff_id: 'andi', minutes: 300 },
  ];
  const [andi] = boardColumns({ ...day, served }, query('15:00'));
  expect(andi!.utilisation).toEqual({ available_min: 720, filled_min: 105 });
});

test('overlapping blocks lie side by side, and the next one takes the free place', () => {
  const block = (from: string, to: string) => ({ fromMs: ms(from), untilMs: ms(to) });
  // The third block starts just as the first ends, so lane 0 is free again. The second still runs
  // until 11:30, which keeps all three in one group of two lanes.
  const placed = inLanes([block('10:00', '11:00'), block('10:30', '11:30'), block('11:00', '12:00')]);
  expect(placed.map(({ lane, lanes }) => [lane, lanes])).toEqual([
    [0, 2],
    [1, 2],
    [0, 2],
  ]);
});

const until = (end: number) => [{ fromMs: ms('12:00'), untilMs: end }];
// Hours are widened to whole ones: 9:30 becomes 540 and 17:15 becomes 1,080. A stay until 18:40
// stretches the end to 1,140, and 23:00 plus 190 minutes is 2:10 at night, minute 1,570, drawn
// until 1,620.
test.each([
  ['the hours, whole', { open_min: 570, close_min: 1_035 }, [], [540, 1_080]],
  ['a customer who stays on', { open_min: 570, close_min: 1_035 }, until(ms('18:40')), [540, 1_140]],
  ['a night', { open_min: 570, close_min: 1_035 }, until(ms('23:00') + 190 * 60_000), [540, 1_620]],
  ['an outlet that never closes', null, [], [480, 1_260]],
])('draws %s', (_, fallback, blocks, [fromMin, toMin]) => {
  expect(boardWindow(aDay([], { hours: { days: [], fallback } }), DATE, blocks)).toEqual({ fromMin, toMin });
});

test('a list names the gaps in which a booking can begin, without what is over', () => {
  const day = aDay([
    aBooking('over', [{ from: '09:00', to: '10:00' }]),
    aBooking('seated', [{ from: '09:15', to: '10:05' }], { status: 'arrived' }),
    aBooking('missed', [{ from: '09:30', to: '09:45' }], { status: 'no_show' }),
    aBooking('next', [{ from: '11:00', to: '11:45', buffer: 10 }]),
  ]);
  // At 10:07 the first gap starts on the next quarter, 10.25 in hours. The 10 minutes after 11:45
  // push the second one to 12, since 11:45 itself would have been on a quarter.
  const now = query('10:07');
  const [andi] = agendaGroups(day, boardColumns(day, now), { ...now, today: DATE, stepMin: 15 });
  expect(
    andi!.entries.map((entry) =>
      entry.kind === 'gap' ? [entry.fromMin / 60, entry.toMin / 60] : entry.block.name,
    ),
  ).toEqual(['seated', 'missed', [10.25, 11], 'next', [12, 21]]);
});

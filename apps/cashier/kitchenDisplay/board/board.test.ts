/*
 * Checks the rules of the board without drawing anything. Most tests build rows with aRow, pass
 * them through groupRounds and hand the rounds to the function in question, so the grouping is
 * tested along the way. Times are set relative to NOW, which is also passed in as the current time
 * where one is needed. A test names only the fields that matter to it and leaves the rest to the
 * fixture.
 */
import { expect, test } from 'vitest';
import { chooseLang } from '../../i18n/translate';
import { allDayCounts } from './allDay';
import { newRoundKeys } from './arrivals';
import { boardChanges } from './boardChanges';
import {
  dealCards,
  headerTabs,
  lineQtyText,
  passChipView,
  selectBanner,
  stationTabs,
  syncTone,
  urgency,
} from './boardModel';
import { dealLanes, keepLanes } from './lanes';
import { groupRounds, MAIN_KITCHEN, passChips } from './rounds';
import { aRow, minutesAgo, NOW } from './rows.fixture';
import { wholeDishes } from './wholeDishes';

test('each station sees its part of a round, and the pass waits for the others', () => {
  // "Bar", "bar " and the "BAR" asked for below are one station: case and outer spaces do not
  // count.
  const rows = [
    aRow({ item_id: 'kopi', kitchen_station: 'Bar', state: 'ready', state_changed_at: minutesAgo(2) }),
    aRow({ item_id: 'teh', kitchen_station: 'bar ' }),
    aRow({ item_id: 'sate', kitchen_station: 'Grill' }),
  ];
  // The coffee is ready and so no longer among the lines; the dish of the grill shows only as a
  // count.
  const [round] = groupRounds(rows, 'BAR');
  expect(round).toMatchObject({
    lines: [{ item_id: 'teh' }],
    hiddenStations: [{ station: 'Grill', count: 1 }],
  });
  expect(groupRounds(rows, 'Kopi')).toEqual([]);
  const [chip] = passChips(rows, 'Bar');
  expect(chip).toMatchObject({ readyCount: 1, totalCount: 3 });
  // Ready for 2 minutes, with two dishes still open at two stations: one is named, the other is
  // the 1 in more.
  expect(passChipView(chip!, NOW)).toEqual({ partial: true, minutes: 2, waiting: 'bar ', more: 1 });
  expect(passChips(rows, 'Grill')).toEqual([]);
  // The station that is selected keeps its tab even with nothing to make there.
  expect(stationTabs(groupRounds(rows, ''), ['Grill'], 'Kue')).toEqual([
    { station: 'Grill', count: 1 },
    { station: 'Kue', count: 0 },
    { station: 'bar', count: 1 },
  ]);
});

test('what is fetched later is late at its hour, stands behind what is wanted now, and stays until then', () => {
  // Sent five hours ago and long since paid: judged by these times alone, the round would be past
  // its time.
  const ahead = { batch_id: 'web', sent_at: minutesAgo(300), closed_at: minutesAgo(299) };
  // A negative number of minutes lies ahead, so -60 means wanted in an hour.
  const rows = (wanted: number) => [
    aRow({ item_id: 'bubur', ...ahead, order_status: 'closed', wanted_at: minutesAgo(wanted) }),
    aRow({ item_id: 'soto' }),
  ];
  const [soto, later] = groupRounds(rows(-60), '');
  expect([soto!.lines[0]!.item_id, urgency(NOW - later!.sentAtMs)]).toEqual(['soto', 'fresh']);
  // The payment must not count from when it was made, or the order would be over before anybody
  // fetches it.
  expect(later!.paidAtMs).toBeGreaterThan(NOW);
  // At the wanted minute the round is already late and stands first, so its sentAtMs must lie some
  // time before wanted_at.
  expect(urgency(NOW - groupRounds(rows(0), '')[0]!.sentAtMs)).toBe('late');
});

test('the main kitchen sees its dishes without the drinks of the bar', () => {
  const rows = [aRow({ item_id: 'teh', kitchen_station: 'Bar' }), aRow({ item_id: 'sate' })];
  expect(groupRounds(rows, MAIN_KITCHEN)).toMatchObject([
    { lines: [{ item_id: 'sate' }], hiddenStations: [{ station: 'Bar', count: 1 }] },
  ]);
  // The empty name is the tab for everything, and the main kitchen gets its own tab next to the
  // named stations.
  expect(headerTabs(groupRounds(rows.slice(1), ''), ['Bar'], MAIN_KITCHEN)).toEqual([
    { station: '', count: 1 },
    { station: 'Bar', count: 0 },
    { station: MAIN_KITCHEN, count: 1 },
  ]);
  expect(headerTabs(groupRounds(rows.slice(1), ''), [], '')).toEqual([]);
  // Where bar and grill make everything, no third place waits for dishes that never come.
  const stations = headerTabs(groupRounds(rows.slice(0, 1), ''), ['Bar', 'Grill'], '');
  expect(stations.map(({ station }) => station)).toEqual(['', 'Bar', 'Grill']);
});

test('on a full board those that nobody cooks any more make room for the newest', () => {
  // 30 rounds are 95 minutes old, beyond the 90 at which a round is forgotten; the other 50 are
  // between 4 and 9 minutes old.
  const rows = Array.from({ length: 80 }, (_, at) =>
    aRow({ item_id: `dish ${at}`, batch_id: `round ${at}`, sent_at: minutesAgo(at < 30 ? 95 : 1 + at / 10) }),
  );
  const { cards, waiting, served } = dealCards(
    groupRounds([...rows, aRow({ item_id: 'new', sent_at: minutesAgo(0) })], ''),
    NOW,
  );
  // Of 81 rounds 60 fit. The 21 taken off all come from the 30 forgotten ones, so 9 of those keep
  // their cards and nobody has to wait.
  expect([cards.length, served.length, cards.at(-1)?.lines[0]?.item_id]).toEqual([60, 21, 'new']);
  expect(served.every(({ sentAtMs }) => urgency(NOW - sentAtMs) === 'forgotten')).toBe(true);
  expect(waiting).toEqual([]);
});

test('on a full board the newest wait, and nobody who is late or allergic', () => {
  // The first round is 95 minutes old, the others run from 79 down to 11, so the oldest come
  // first.
  const rows = Array.from({ length: 70 }, (_, at) =>
    aRow({ item_id: `dish ${at}`, batch_id: `round ${at}`, sent_at: minutesAgo(at === 0 ? 95 : 80 - at) }),
  );
  // Only the forgotten round has the allergy, which keeps it from being cleared away. So nothing
  // is served and the ten newest, 20 to 11 minutes old, wait.
  const rounds = groupRounds([{ ...rows[0]!, allergy: true }, ...rows.slice(1)], '');
  const { cards, waiting, served } = dealCards(rounds, NOW);
  expect(cards).toEqual(rounds.slice(0, 60));
  expect(waiting).toEqual(rounds.slice(60));
  expect(served).toEqual([]);
});

// Each limit belongs to the later step: 479,999 ms is fresh, 480,000 already a warning. A time
// ahead of now or one that is no number counts as fresh and raises no alarm.
test.each([
  [-1, 'fresh'],
  [479_999, 'fresh'],
  [480_000, 'warn'],
  [900_000, 'late'],
  [5_400_000, 'forgotten'],
  [Number.NaN, 'fresh'],
])('a round of %i ms is %s', (age, is) => expect(urgency(age)).toBe(is));

// Past 10 seconds without an answer it lags, or is down if polling fails as well; past 20 it is
// down either way. A failure only 5 seconds after the last answer still counts as live. Before the
// first answer, the time since mounting counts.
test.each([
  [{ lastOkAt: null, mountedAt: NOW, pollFailing: false }, 'lag'],
  [{ lastOkAt: NOW - 10_001, mountedAt: 0, pollFailing: false }, 'lag'],
  [{ lastOkAt: NOW - 10_001, mountedAt: 0, pollFailing: true }, 'down'],
  [{ lastOkAt: NOW - 20_001, mountedAt: 0, pollFailing: false }, 'down'],
  [{ lastOkAt: NOW - 5000, mountedAt: 0, pollFailing: true }, 'live'],
])('the connection %o is %s', (about, tone) => expect(syncTone({ now: NOW, ...about })).toBe(tone));

test('the banner names the age of what is shown', () => {
  // The stored picture dates from 5. It gives the age only until an answer has come; then
  // lastOkAt, 9 below, takes its place. With neither time the text without a time is used.
  const about = { usesKds: null, lastOkAt: null, cachePaintedAt: 5 };
  expect(selectBanner({ ...about, sync: 'lag' })).toMatchObject({ key: 'kitchenMode.banner.stale', at: 5 });
  expect(selectBanner({ ...about, sync: 'down', lastOkAt: 9 })).toMatchObject({ at: 9 });
  expect(selectBanner({ ...about, sync: 'down', cachePaintedAt: null })?.key).toMatch(/NoTime$/);
  expect(selectBanner({ ...about, sync: 'live', lastOkAt: 9 })).toBeNull();
  expect(selectBanner({ ...about, sync: 'live', usesKds: false })?.key).toMatch(/kdsDisabled$/);
  // A printer problem has its own banner while the connection is live; when that is down, one
  // offline text covers both.
  const printer = { ...about, prints: true, printProblem: 'no_printer', lastOkAt: 9 };
  expect(selectBanner({ ...printer, sync: 'live' })).toMatchObject({ tone: 'printer' });
  expect(selectBanner({ ...printer, sync: 'down' })?.key).toMatch(/offline\.printer$/);
});

test('an order is news when it brings food, not when it is taken apart', () => {
  const old = [aRow({ item_id: 'a', name: 'Soto', quantity: '2' })];
  // By default only line "a" has been shown before. Null passes through as it is and stands for a
  // start without memory.
  const keys = (rows: typeof old, known: string[] | null = ['a']) =>
    newRoundKeys(known && new Set(known), groupRounds(rows, ''), NOW, groupRounds(old, ''));
  const half = { ...old[0]!, quantity: '1' };
  // Line "b" is unknown, but 1 and 1 are still the 2 portions from before. In the next case 2 and
  // 1 make 3, which is news.
  expect(keys([half, aRow({ item_id: 'b', name: 'Soto' })])).toEqual([]);
  expect(keys([...old, aRow({ item_id: 'b', name: 'Soto' })])).toEqual(['o1::b1']);
  expect(keys([aRow({ item_id: 'c', batch_id: 'b2' })])).toEqual(['o1::b2']);
  // Without memory only the age counts, and the limit is strict: sent exactly 3 minutes ago is no
  // longer news.
  expect(keys(old, null)).toEqual(['o1::b1']);
  expect(keys([aRow({ item_id: 'a', sent_at: minutesAgo(3) })], null)).toEqual([]);
});

test('a guest who pays separately changes nothing for the kitchen', () => {
  const sate = aRow({ item_id: 'sate', name: 'Sate', quantity: '2' });
  const soto = aRow({ item_id: 'soto', name: 'Soto' });
  // The paid share is an order of its own that points back through split_from.
  const own = { order_id: 'o2', split_from: 'o1', order_status: 'closed', closed_at: minutesAgo(0) } as const;
  const [before, next] = [
    [sate, soto],
    [{ ...sate, quantity: '1' }, soto, { ...sate, ...own, item_id: 'paid', quantity: '1' }],
  ];
  const rounds = groupRounds(next, '');
  // All three lines stay in one round of the first order, which is not paid although one of its
  // lines is.
  expect(rounds).toMatchObject([{ orderId: 'o1', paid: false, paidAtMs: null, lines: [{}, {}, {}] }]);
  expect(newRoundKeys(new Set(['sate', 'soto']), rounds, NOW, groupRounds(before, ''))).toEqual([]);
  const about = { now: NOW, serverNow: NOW, isOwn: () => false, voided: new Set<string>() };
  expect(boardChanges(before, next, about)).toEqual({ lines: new Map(), gone: [] });
  const ready = next.map((row) => ({ ...row, state: 'ready' as const }));
  // Two dishes, not three: the split portions of sate count as one again.
  expect(passChips(ready, '')).toMatchObject([{ readyCount: 2 }]);
  expect(wholeDishes(next).map(({ name, quantity }) => [name, quantity])).toEqual([
    ['Sate', '2'],
    ['Soto', '1'],
  ]);
});

test('a bill that is opened again changes nothing for the kitchen, unless it had been called off', () => {
  const before = [aRow({ item_id: 'soto' }), aRow({ item_id: 'teh' })];
  // A bill opened again has a new order id and new line ids; only copy_of leads back to the old
  // lines.
  const next = before.map((row) => ({
    ...row,
    order_id: 'o2',
    item_id: `new ${row.item_id}`,
    copy_of: row.item_id,
  }));
  const about = { now: NOW, serverNow: NOW, isOwn: () => false, voided: new Set<string>() };
  expect(boardChanges(before, next, about)).toEqual({ lines: new Map(), gone: [] });
  const newAfter = (rows: typeof before) =>
    newRoundKeys(new Set(['soto', 'teh']), groupRounds(next, ''), NOW, groupRounds(rows, ''));
  expect(newAfter(before)).toEqual([]);
  // With no earlier round that holds the copied lines, the same rows are news.
  expect(newAfter([])).toEqual(['o2::b1']);
});

test('what somebody else did is told apart from what was done here', () => {
  // One case per line: "a" changes, "b" vanishes through somebody else, "c" was done here, "d" was
  // voided, "e" was paid four hours ago, "f" was sent a day ago, and "joined" moves to another
  // order.
  const before = [
    aRow({ item_id: 'a', quantity: '3' }),
    aRow({ item_id: 'b', order_id: 'o2' }),
    aRow({ item_id: 'c', order_id: 'o3' }),
    aRow({ item_id: 'd', order_id: 'o4' }),
    aRow({ item_id: 'e', order_id: 'o6', order_status: 'closed', closed_at: minutesAgo(240) }),
    aRow({ item_id: 'f', order_id: 'o7', sent_at: minutesAgo(24 * 60) }),
    aRow({ item_id: 'joined', order_id: 'o5', state: 'preparing' }),
  ];
  const next = [
    { ...before[0]!, quantity: '2', table_code: '7' },
    { ...before[6]!, order_id: 'o1' },
  ];
  const about = { now: NOW, serverNow: NOW, isOwn: (id: string) => id === 'c', voided: new Set(['d']) };
  const { lines, gone } = boardChanges(before, next, about);
  // The change keeps the values from before, 3 portions at table 1, so the card can show what was
  // different.
  expect([...lines]).toEqual([['a', { at: NOW, quantity: '3', tableCode: '1' }]]);
  // Only "b" is reported as gone; "joined" is still there under its new order.
  expect(gone.map(({ orderId }) => orderId)).toEqual(['o2']);
});

test('portions and grams of one dish are not added up', () => {
  const rounds = groupRounds(
    [
      aRow({ item_id: '1', name: 'Bawal', quantity: '500', weight_unit_label: 'gram' }),
      aRow({ item_id: '2', name: 'Bawal', quantity: '2', order_id: 'o2' }),
      aRow({ item_id: '3', name: 'Bawal', quantity: '1', order_id: 'o3', allergy: true }),
      aRow({ item_id: '4', name: 'Bawal', quantity: '3', order_id: 'o4', state: 'ready' }),
    ],
    '',
  );
  // The 3 ready portions are left out, so 2 and 1 make 3 from two tickets. One allergic guest
  // marks the whole row.
  expect(allDayCounts(rounds)).toMatchObject([
    { quantity: 500, unit: 'gram', tickets: 1 },
    { quantity: 3, tickets: 2, allergy: true },
  ]);
});

test('cards keep their lane when others leave and come', () => {
  const heightOf = (key: string) => (key === 'long' ? 500 : 100);
  const dealt = dealLanes(['long', 'a', 'b', 'c'], 2, heightOf);
  // After "long" with 500 the three short cards reach only 300 together, so the second lane stays
  // the shorter one throughout.
  expect(dealt).toEqual([['long'], ['a', 'b', 'c']]);
  const about = { heightOf, viewHeight: 600, sinceTouchMs: 0 };
  // toBe asks for the very same array, not an equal one, when nothing has changed.
  expect(keepLanes(dealt, ['long', 'a', 'b', 'c'], about)).toBe(dealt);
  expect(keepLanes(dealt, ['long', 'b', 'c', 'new'], about)).toEqual([['long'], ['b', 'c', 'new']]);
  const many = ['a', 'b', 'c', 'd', 'e', 'f'];
  const uneven = [[], many];
  // Six cards in one lane stay there right after a touch. After 5 seconds without one they may be
  // spread, three to the first lane.
  expect(keepLanes(uneven, many, about)).toBe(uneven);
  expect(keepLanes(uneven, many, { ...about, sinceTouchMs: 5000 })[0]).toHaveLength(3);
});

test.each([
  ['ID', '0,25 kg'],
  ['EN', '0.25 kg'],
  ['中', '0.25 kg'],
] as const)('weights are written as people read them: %s', (lang, text) => {
  // The language is shared by the whole module, so it is set back to ID after the check.
  chooseLang(lang);
  expect(lineQtyText('0.250', 'kg')).toBe(text);
  chooseLang('ID');
});

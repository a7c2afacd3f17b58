/*
 * Checks which pane a unit shows for a given tile and opened page, and when an opened page comes
 * too late for its game. Small builders make partial sessions and tiles, and the tables pair them
 * with the fields expected back. A null page stands for a unit on which nothing further was
 * opened.
 */
import { expect, test } from 'vitest';
import type { RentalSession } from '../../api/rental/rentalBoard';
import type { RentalTileModel } from '../board/tileModel';
import { isTooLate, paneOf } from './paneOf';
import type { UnitPage } from './unitPage';

/**
 * The id equals the status, which is why drafts below can point at the stopped session with
 * `sessionId: 'stopped'`. The cast allows leaving out the other fields, so code that starts
 * reading one of them needs it added here.
 */
const aSession = (status: string, mode = 'open') =>
  ({ id: status, status, record: { mode } }) as unknown as RentalSession;
const playing = aSession('running');
const stopped = aSession('stopped');
const tickets = aSession('running', 'open_table');

type State = RentalTileModel['state'];
const aTile = (state: State, session: RentalSession | null = null, more: Partial<RentalTileModel> = {}) =>
  ({ state, session, ...more }) as RentalTileModel;
const leftBill = { leftBill: { orderId: 'bill', since: 0 } };
const alsoUnbilled = { alsoUnbilled: [{ session: stopped, minor: 30_000 }] };
const at = (page: UnitPage, draft = {}) => ({ page, draft });

// The unpaid cases show the order of the checks. A stopped session in `belum_bayar` is not free,
// so it still shows as `playing`; with `next` opened the same tile counts as free and gives a
// start with `isNext` true.
test.each<[string, RentalTileModel, ReturnType<typeof at> | null, object]>([
  ['a free table', aTile('tersedia'), null, { kind: 'start', isNext: false }],
  ['one out of order', aTile('rusak'), null, { kind: 'broken' }],
  ['who plays', aTile('main', playing), null, { kind: 'playing', hasMore: true }],
  ['who plays by ticket', aTile('main', tickets), null, { kind: 'players', hasMore: true }],
  ['two starts', aTile('dobel_mulai', playing), null, { kind: 'double' }],
  ['who has yet to pay', aTile('belum_bayar', stopped), null, { kind: 'playing' }],
  ['the next guests before that', aTile('belum_bayar', stopped), at('next'), { kind: 'start', isNext: true }],
  ['what closing time ended', aTile('belum_ditagih', stopped), null, { kind: 'unbilled' }],
  [
    'the same where others play by now',
    aTile('main', playing, alsoUnbilled),
    at('bill', { sessionId: 'stopped' }),
    { kind: 'unbilledBefore', session: stopped, minor: 30_000 },
  ],
  [
    'a correction of it',
    aTile('main', playing, alsoUnbilled),
    at('correct', { sessionId: 'stopped' }),
    { kind: 'page', page: 'correct', session: stopped },
  ],
  ['an order that was left unpaid', aTile('belum_bayar', null, leftBill), null, { kind: 'leftBill' }],
  [
    'the next guests beside it',
    aTile('belum_bayar', null, leftBill),
    at('next'),
    { kind: 'start', isNext: true },
  ],
  ['more about who plays', aTile('main', playing), at('more'), { kind: 'page', page: 'more' }],
  ['a fine for who has gone', aTile('tersedia'), at('fine'), { kind: 'lateFine', sessionId: 'last' }],
  ['a game that nobody wrote down', aTile('tersedia'), at('missed'), { kind: 'missed', hasMore: false }],
])('a unit shows %s', (_, tile, page, pane) => {
  // Compares only the fields a case names, so `{ kind: 'double' }` says nothing about the session
  // returned with it. `lastPlayed` is set for all cases but matters only to the late fine.
  expect(paneOf(tile, page, { isStarting: false, lastPlayed: 'last' })).toMatchObject(pane);
});

// `isStarting` makes the unit count as free although its session is live. With it false, this same
// tile would give `playing`.
test('a start that is being written down stays a start, though its guests play already', () => {
  const about = { isStarting: true, lastPlayed: undefined };
  expect(paneOf(aTile('main', playing), null, about).kind).toBe('start');
});

// Being late takes both a session that is no longer live and a page meant for a running game.
// `fine` is not such a page, so it stays open after the stop.
test.each<[string, RentalSession, UnitPage, boolean]>([
  ['more time while they play', playing, 'time', false],
  ['more time after they have stopped', stopped, 'time', true],
  ['a fine after they have stopped', stopped, 'fine', false],
])('whether it is too late for %s', (_, session, page, isLate) => {
  expect(isTooLate({ session }, at(page))).toBe(isLate);
});

/*
 * Turns the tiles of the board into a worklist for the cashier, and finds the unit that frees up
 * next. Each kind of need collects its own rows, and their order in the list is their urgency. One
 * tile can give several rows, as earlier guests may still owe while others play there.
 */
import type { RentalUnitStatus } from '@meradin/domain/rental/session/unitState';
import type { RentalApproval } from '@meradin/wire/rental/rentalCorrections';
import type { RentalSession } from '../../api/rental/rentalBoard';
import type { UnitBooking } from '../session/mergeBoard';
import { isOpenTable } from '../session/openTable';
import type { RentalTileModel, UnpaidBill } from './tileModel';

export interface PerluRow {
  tableId: string;
  /**
   * Not always that of the tile: a row for earlier guests or for a waiting booking sets its own.
   */
  state: RentalUnitStatus;
  /** Wants somebody now, waits for a guest's answer, or comes soon. */
  group: 'now' | 'waiting' | 'soon';
  action: 'open' | 'stop_pay' | 'check' | 'pay' | 'booking' | 'notify' | 'approval' | 'missed' | 'bill';
  sessionId: string | null;
  /**
   * What it measures depends on the row: a time from the tile, or how long a bill has stood
   * unpaid.
   */
  seconds: number;
  /**
   * In a booking row this is the booking's dp, not what the tile shows on its right.
   */
  amount: number | null;
  /** What the guests get back. */
  back?: number;
  ticket?: RentalTileModel['ticketsOver'];
  booking?: UnitBooking;
  /** Of guests after whom others play there already. */
  unpaid?: UnpaidBill;
  /** Of guests whom closing time has ended, after whom others play there already. */
  unbilled?: RentalSession;
  /** Since when somebody has played without a record. */
  missedSince?: number;
  /** What the owner has still to answer. */
  approval?: RentalApproval;
}

/**
 * The lead of the tickets that are over goes first, then the seconds of the third line. A tile
 * with neither counts as 0.
 */
const secondsOf = ({ line3, ticketsOver }: RentalTileModel): number =>
  ticketsOver?.leadOverSec ?? ('seconds' in line3 ? line3.seconds : 0);

/** Who needs the cashier, the most urgent first. */
export function perluTindakan(
  tiles: readonly RentalTileModel[],
  about: {
    approvals?: readonly RentalApproval[];
    /** Starts that the server would not have: their time is still to be written down. */
    refused?: readonly { tableId: string; startedAt: number }[];
    /**
     * Needed for the age of unpaid bills: left out, it is 0 and they all show 0 seconds.
     */
    nowSec?: number;
  } = {},
): { rows: PerluRow[]; count: number } {
  const { approvals = [], refused = [], nowSec = 0 } = about;
  // Undefined for a table without a tile; refused starts and approvals for such a table get no
  // row.
  const tileOf = (id: string) => tiles.find(({ tableId }) => tableId === id);
  // Fills a row from its tile. Whatever is in more is spread last and wins, which is how a row can
  // speak of other guests than those on the tile.
  const row = (
    tile: RentalTileModel,
    group: PerluRow['group'],
    action: PerluRow['action'],
    more: Partial<PerluRow> = {},
  ): PerluRow => ({
    tableId: tile.tableId,
    state: tile.state,
    group,
    action,
    sessionId: tile.session?.id ?? null,
    seconds: secondsOf(tile),
    amount: tile.right.kind === 'money' ? tile.right.minor : null,
    ...(tile.right.kind === 'back' && { back: tile.right.minor }),
    ...more,
  });
  const inState = (...states: RentalUnitStatus[]) => tiles.filter(({ state }) => states.includes(state));
  // Sorts a copy. Tiles with equal seconds stay in the order of the board.
  const longestFirst = (some: readonly RentalTileModel[]) =>
    [...some].sort((a, b) => secondsOf(b) - secondsOf(a));
  const bookingRow = (tile: RentalTileModel, group: PerluRow['group']) =>
    row(tile, group, 'booking', { booking: tile.booking, amount: tile.booking?.dp ?? null });

  // The order of these blocks is the order on screen: time that has run out comes first, and
  // questions that wait for an answer come last.
  const urgent = [
    ...longestFirst(inState('waktu_habis')).map((tile) =>
      tile.session && isOpenTable(tile.session)
        ? row(tile, 'now', 'open', { ticket: tile.ticketsOver })
        : row(tile, 'now', 'stop_pay'),
    ),
    ...longestFirst(inState('perlu_dicek')).map((tile) => row(tile, 'now', 'check')),
    ...tiles.flatMap((tile) =>
      (tile.alsoUnpaid ?? []).map((unpaid) =>
        row(tile, 'now', 'pay', {
          state: 'belum_bayar',
          sessionId: unpaid.session?.id ?? null,
          seconds: Math.max(0, nowSec - unpaid.since),
          amount: unpaid.minor,
          unpaid,
        }),
      ),
    ),
    ...longestFirst(inState('belum_bayar', 'belum_ditagih')).map((tile) =>
      // Time that closing ended stands on no bill yet: somebody has to put it there first.
      row(tile, 'now', tile.state === 'belum_bayar' ? 'pay' : 'open'),
    ),
    ...tiles.flatMap((tile) =>
      (tile.alsoUnbilled ?? []).map(({ session: unbilled, minor: amount }) =>
        row(tile, 'now', 'bill', {
          state: 'belum_ditagih',
          sessionId: unbilled.id,
          seconds: 0,
          amount,
          unbilled,
        }),
      ),
    ),
    ...refused.flatMap(({ tableId, startedAt: missedSince }) => {
      // The session and amount of the tile are cleared, since they would belong to somebody other
      // than the refused start.
      const tile = tileOf(tableId);
      return tile ? row(tile, 'now', 'missed', { sessionId: null, amount: null, missedSince }) : [];
    }),
    ...tiles.flatMap((tile) =>
      tile.waits
        ? row(tile, 'now', 'open', { state: 'menunggu', booking: tile.waits, amount: null, seconds: 0 })
        : [],
    ),
    ...longestFirst(inState('terlambat')).map((tile) => bookingRow(tile, 'now')),
    ...inState('rusak').flatMap((tile) => (tile.booking ? bookingRow(tile, 'now') : [])),
    ...[...approvals]
      .sort((a, b) => a.expires_at - b.expires_at)
      .flatMap((approval) => {
        // Approvals arrive here sorted by expiry, so the one that runs out first stands on top.
        const tile = tileOf(approval.table_id);
        return tile ? row(tile, 'waiting', 'approval', { approval }) : [];
      }),
    ...tiles
      .filter(
        ({ state, check }) =>
          state === 'ditanyakan' ||
          state === 'dobel_mulai' ||
          (check && state !== 'waktu_habis' && state !== 'belum_bayar'),
      )
      .map((tile) => row(tile, 'waiting', 'open')),
  ];
  // Reversed, so that the least time left comes first: 300, 60 and 120 seconds become 60, 120,
  // 300.
  const soon = [
    ...longestFirst(inState('hampir_habis'))
      .reverse()
      .map((tile) => row(tile, 'soon', 'open')),
    ...inState('booking').map((tile) => bookingRow(tile, 'soon')),
    ...inState('kuota_habis').map((tile) => row(tile, 'soon', 'notify')),
  ];
  // The count leaves out what only comes soon: two rows for now, one waiting and three soon give
  // six rows and a count of 3.
  return { rows: [...urgent, ...soon], count: urgent.length };
}

/** Which unit is free next; null where nobody plays until a certain time. */
export function bebasBerikutnya(
  tiles: readonly RentalTileModel[],
  nowSec: number,
): { tableId: string; at: number } | null {
  // Paused units are left out, as are those whose time is already up. At 1000, units that ring at
  // 900, 1300 and 1200 give the one at 1200.
  const ends = tiles.flatMap(({ tableId, state, ringAt: at }) =>
    at !== null && at > nowSec && state !== 'dijeda' ? { tableId, at } : [],
  );
  return ends.sort((a, b) => a.at - b.at)[0] ?? null;
}

import { rentalBillsCollectedElsewhere } from '@meradin/domain/rental/bill/collectedElsewhere';
import { rentalWindowAt } from '@meradin/domain/rental/clock/windowLookup';
import type { RentalConfig } from '@meradin/domain/rental/config';
import { presentTerms } from '@meradin/domain/rental/session/presentTerms';
import { buildRentalSnapshot } from '@meradin/domain/rental/session/snapshot';
import type { FloorTable } from '@meradin/wire/tables/tables';
import { useEffect, useMemo, useReducer, useRef } from 'react';
import { useActiveTabs } from '../../api/bills/tabs';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { whoseUnit } from '../session/bookingAhead';
import { rentalNow } from '../session/rentalStore';
import { seatedBills } from '../session/seatedBills';
import { followSeconds, useRentalClock, useRentalView } from '../session/useRentalBoard';
import { paidHour } from './paidHour';
import { type RentalTileModel, rentalTileModel } from './tileModel';
import { rulesByUnit, uncleanedNow } from './uncleaned';
import { useBillDue } from './useBillDue';

/** The price of an hour right now, as the hall has typed it; null where the prices don't say. */
export function rentalRateNow(
  config: RentalConfig,
  tableId: string,
  at: number,
  member = false,
): number | null {
  try {
    const snapshot = buildRentalSnapshot(config, tableId, at);
    const hit = rentalWindowAt(snapshot, snapshot.rules.midnightMode, at, at);
    return (member ? hit.memberPricePerHour : null) ?? hit.pricePerHour;
  } catch {
    return null;
  }
}

/** What guests pay for that hour. */
export function paidRateNow(
  config: RentalConfig,
  tableId: string,
  at: number,
  member = false,
): number | null {
  const rate = rentalRateNow(config, tableId, at, member);
  return rate && paidHour(buildRentalSnapshot(config, tableId, at), rate);
}

/** What guests who play pay for an hour: the prices of their start or their last move, whatever has changed since. */
export function agreedRate({ record, member_customer_id }: RentalSession, at: number): number | null {
  const snapshot = presentTerms(record);
  try {
    const hit = rentalWindowAt(snapshot, snapshot.rules.midnightMode, record.startedAt, at);
    return paidHour(snapshot, (member_customer_id ? hit.memberPricePerHour : null) ?? hit.pricePerHour);
  } catch {
    return null;
  }
}

/** A tile, and the second at which its clock was read. */
export interface BoardTile extends RentalTileModel {
  readAt: number;
  /** What guests pay for an hour that begins now; null where the prices don't say. */
  paidHour: number | null;
}

/** The seconds of a tile's clock now: it may have been read a while ago. */
export function clockSeconds({ line3, readAt }: BoardTile, nowSec: number): number {
  if (!('seconds' in line3)) return 0;
  const passed = nowSec - readAt;
  if (line3.kind === 'played') return line3.seconds;
  const runsDown = line3.kind === 'remaining' || line3.kind === 'seated';
  return Math.max(0, line3.seconds + (runsDown ? -passed : passed));
}

/**
 * A tile for each unit, worked out each second, but drawn only when one says something new. One of which only the clock
 * has gone on stays the same object, so that its card isn't drawn anew.
 */
export function useRentalTiles(
  outletId: string,
  config: RentalConfig | null,
  units: readonly FloorTable[],
): readonly BoardTile[] {
  const view = useRentalView(outletId);
  const tabDue = useBillDue(outletId);
  const bills = useActiveTabs(outletId);
  const seated = useMemo(() => seatedBills(bills ?? [], view), [bills, view]);
  const collectedElsewhere = useMemo(() => rentalBillsCollectedElsewhere(view.sessions), [view]);
  const before = useRef(new Map<string, BoardTile>());
  const minute = useRentalClock(outletId, (nowSec) => Math.floor(nowSec / 60));
  const rates = useMemo(
    () => new Map(units.map(({ id }) => [id, config && rentalRateNow(config, id, minute * 60)])),
    [config, units, minute],
  );
  const paid = useMemo(
    () => new Map(units.map(({ id }) => [id, config && paidRateNow(config, id, minute * 60)])),
    [config, units, minute],
  );
  const rules = useMemo(() => rulesByUnit(config), [config]);
  const outlet = config?.outlets.find(({ id }) => id === outletId);
  const readTile = (table: FloorTable, nowSec: number): BoardTile => {
    const bill = seated.get(table.id);
    const model = rentalTileModel({
      tableId: table.id,
      sessions: view.byTable.get(table.id) ?? [],
      boardSessions: view.sessions,
      nowSec,
      maintenanceNote: table.maintenance_at ? (table.maintenance_reason ?? '') : null,
      tabDue,
      ratePerHourNow: rates.get(table.id) ?? null,
      nextBooking: whoseUnit(view.bookingsByTable.get(table.id), nowSec) ?? null,
      leftBill: view.leftBills.get(table.id),
      seatedBill: bill && {
        orderId: bill.id,
        since: Math.floor(Date.parse(bill.opened_at) / 1000),
        name: bill.customer_name,
      },
      collectedElsewhere,
      uncleaned: uncleanedNow(table, rules.get(table.id), view.lastStops.get(table.id) ?? 0, nowSec),
      cleaningBufferMin: Number(outlet?.settings['cleaning_buffer_min']) || 0,
      hours: outlet?.hours ?? null,
    });
    const tile = { ...model, readAt: nowSec, paidHour: paid.get(table.id) ?? null };
    const last = before.current.get(table.id);
    return last && saysTheSame(last, tile) ? last : tile;
  };
  const nowSec = rentalNow(outletId);
  const tiles = units.map((table) => readTile(table, nowSec));
  before.current = new Map(tiles.map((tile) => [tile.tableId, tile]));

  const [, redraw] = useReducer((times: number) => times + 1, 0);
  const hasNews = useRef((): boolean => false);
  hasNews.current = () => {
    const at = rentalNow(outletId);
    return units.some((table) => readTile(table, at) !== before.current.get(table.id));
  };
  useEffect(() => followSeconds(() => hasNews.current() && redraw()), []);
  return tiles;
}

function saysTheSame(last: BoardTile, tile: BoardTile): boolean {
  if (
    last.session?.record !== tile.session?.record ||
    last.session?.players !== tile.session?.players ||
    clockSeconds(last, tile.readAt) !== clockSeconds(tile, tile.readAt)
  )
    return false;
  const said = ({
    line3,
    right,
    state,
    check,
    autoAt,
    billMerged,
    ticketsOver,
    booking,
    waits,
    uncleaned,
    alsoUnpaid,
    seatedBill,
    paidHour,
  }: BoardTile) =>
    JSON.stringify([
      { ...line3, seconds: 0 },
      right,
      state,
      check,
      autoAt,
      billMerged,
      ticketsOver,
      booking,
      waits,
      uncleaned,
      alsoUnpaid?.map(({ orderId, minor }) => [orderId, minor]),
      seatedBill,
      paidHour,
    ]);
  return said(last) === said(tile);
}

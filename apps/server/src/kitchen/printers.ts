import { isDeepStrictEqual } from 'node:util';
import { stationKey } from '@meradin/domain/kitchen/station';
import type { OverduePrintsQuery } from '@meradin/wire/kitchen/kitchenPrints';
import { type DeviceRow, devices } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';

/** The kitchen's own device asks every few seconds. */
const AWAKE_MS = 15_000;
/** Noted every second time, however unevenly it asks: each time would keep an old disk busy all day. */
const NOTED_MS = 5000;
/** A till with a printer belongs to the outlet over its days off, too. */
const PRINTS_MS = 7 * 24 * 3_600_000;
const MINUTE_MS = 60_000;

const ago = (now: string, ms: number) => new Date(Date.parse(now) - ms).toISOString();

/** Whether a device of the kitchen has just asked for something to print. */
export const isPrinterAwake = (db: Db, outlet_id: string, now: string): boolean =>
  db
    .list(devices, { outlet_id, device_kind: 'kds', removed_at: null })
    .some(({ print_claimed_at }) => (print_claimed_at ?? '') > ago(now, AWAKE_MS));

/** The kitchen's device has asked, and for which stations. */
export function noteClaim(
  db: Db,
  { id, print_claimed_at, print_stations }: DeviceRow,
  stations: string[] | undefined,
  now: string,
): void {
  const isNoted = Math.abs(Date.parse(now) - Date.parse(print_claimed_at ?? '')) < NOTED_MS;
  if (!isNoted || !isDeepStrictEqual(print_stations, stations))
    db.update(devices, id, { print_claimed_at: now, print_stations: stations ?? null });
}

/** Whether another device prints the tickets of a station by choice. Whoever prints for all leaves them to it. */
export function stationsOfOthers(
  db: Db,
  device: DeviceRow,
  now: string,
): (station: string | undefined) => boolean {
  const stations = othersThere(db, device, now).flatMap(({ print_stations = [] }) =>
    print_stations.map(stationKey),
  );
  return (station) => stations.includes(stationKey(station));
}

/** Each round would come out at whichever asks first. */
export const othersPrintAll = (db: Db, device: DeviceRow, now: string): boolean =>
  othersThere(db, device, now).some(({ print_stations }) => !print_stations);

const othersThere = (db: Db, { id, outlet_id }: DeviceRow, now: string): DeviceRow[] =>
  db
    .list(devices, { outlet_id, device_kind: 'kds', removed_at: null })
    .filter((device) => device.id !== id && (device.print_claimed_at ?? '') > ago(now, AWAKE_MS));

/** Whether the outlet's kitchen reads what a till prints, and whether that is paper. */
export function printingTills(db: Db, outlet_id: string, now: string) {
  const tills = db
    .list(devices, { outlet_id, device_kind: 'cashier', removed_at: null })
    .filter(({ print_claimed_at }) => (print_claimed_at ?? '') > ago(now, PRINTS_MS));
  return {
    has_printing_till: tills.length > 0,
    // Earlier versions didn’t note it: nobody knows until such a till asks again.
    has_paper_till: tills.some(({ prints_on_screen }) => prints_on_screen === false),
  };
}

export const hasPrintingTill = (db: Db, outlet_id: string, now: string): boolean =>
  printingTills(db, outlet_id, now).has_printing_till;

/** A till says each time that it asks whether it has a printer for the kitchen. True when that is news for the others. */
export function notePrinting(
  db: Db,
  { outlet_id, device_id, prints }: OverduePrintsQuery & { device_id: string },
  now: string,
): boolean {
  const device = db.first(devices, { id: device_id, outlet_id });
  if (!device) return false;
  const prints_on_screen = prints === 'on_screen';
  const isKnown =
    (device.print_claimed_at ?? '') > ago(now, MINUTE_MS) && device.prints_on_screen === prints_on_screen;
  if (prints ? isKnown : device.print_claimed_at === null) return false;
  const before = printingTills(db, outlet_id, now);
  db.update(devices, device_id, { print_claimed_at: prints ? now : null, prints_on_screen });
  return !isDeepStrictEqual(before, printingTills(db, outlet_id, now));
}

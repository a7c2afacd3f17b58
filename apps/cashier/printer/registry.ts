/*
 * Keeps two records on the device: which printer serves each station, and which printers are known
 * by id. Pairings are written only by applyStationChanges, and each device is passed through plain
 * on its way into either record, so a name given by a person outlives whatever a later scan
 * reports. The hooks subscribe to the same records that the plain getters read.
 */
import { useSyncExternalStore } from 'react';
import { deviceRecord, entriesOf } from './deviceRecord';
import { DEFAULT_STATION, type PrinterDevice } from './printerDevice';

export type StationMap = Readonly<Record<string, PrinterDevice>>;

export interface StationChange {
  station: string;
  /** Null takes the station's printer away. */
  device: PrinterDevice | null;
}

const TRANSPORTS: readonly unknown[] = ['bluetooth', 'lan', 'log', 'usb', 'serial'];

/**
 * Null and undefined become an empty object, so they fail the checks instead of throwing. An empty
 * name passes, an empty id doesn't, since devices are told apart by id.
 */
function isDevice(value: unknown): value is PrinterDevice {
  const { id, name, transport } = (value ?? {}) as Partial<PrinterDevice>;
  return typeof id === 'string' && id !== '' && typeof name === 'string' && TRANSPORTS.includes(transport);
}

/** What is stored. A name that somebody gave the printer stays, whatever the printer calls itself. */
function plain({ id, name, transport, isNamed }: PrinterDevice): PrinterDevice {
  // The known entry is taken whole, not just its name. If id "7" is known as "Bar" with isNamed, a
  // scanned "Printer" with id "7" is stored as "Bar".
  const named = !isNamed && known.get().find((device) => device.id === id && device.isNamed);
  return named || { id, name, transport, ...(isNamed && { isNamed }) };
}

const pairings = deviceRecord<StationMap>('meradin.cashier.printer.stations.v1', (stored) =>
  entriesOf(stored, isDevice),
);
const known = deviceRecord<readonly PrinterDevice[]>('meradin.cashier.printer.known.v1', (stored) =>
  Array.isArray(stored) ? stored.filter(isDevice) : [],
);

export const getAllStationPairings = pairings.get;
export const subscribePrinterPairings = pairings.subscribe;
export const useStationPairings = (): StationMap => useSyncExternalStore(pairings.subscribe, pairings.get);

/** Stations are typed by people: "Bar " and "bar" are one. */
const loosely = (station: string) => station.trim().replace(/\s+/g, ' ').toLowerCase();

export function getPrinterForStation(station: string): PrinterDevice | null {
  const map = pairings.get();
  if (map[station]) return map[station];
  // An exact key wins before this looser search. With only "Bar" paired, "bar " finds it; of two
  // keys that are loosely the same, the first one counts.
  const name = Object.keys(map).find((each) => loosely(each) === loosely(station));
  return name === undefined ? null : map[name]!;
}

export const getActivePrinter = () => getPrinterForStation(DEFAULT_STATION);

export function applyStationChanges(changes: readonly StationChange[]): void {
  // refreshStoredNames comes here with an empty list when no paired name differs, and then nothing
  // is written.
  if (changes.length === 0) return;
  // All changes go into one copy and are stored by a single set. They apply in order, so the last
  // one for a station wins.
  const map: Record<string, PrinterDevice> = { ...pairings.get() };
  for (const { station, device } of changes) {
    if (device) map[station] = plain(device);
    else delete map[station];
  }
  pairings.set(map);
}

export const setPrinterForStation = (station: string, device: PrinterDevice | null) =>
  applyStationChanges([{ station, device }]);

export const getKnownPrinters = known.get;
export const useKnownPrinters = () => useSyncExternalStore(known.subscribe, known.get);

/**
 * One entry per id, and a printer remembered again moves to the end.
 */
export const rememberPrinter = (device: PrinterDevice) =>
  known.set((list) => [...list.filter(({ id }) => id !== device.id), plain(device)]);

export const forgetKnownPrinter = (id: string) =>
  known.set((list) => list.filter((device) => device.id !== id));

/** Two printers of a kind call themselves the same. */
export function namePrinter(device: PrinterDevice, name: string): void {
  // With isNamed set, plain takes this name and doesn't fall back to one given earlier.
  const named = { ...device, name, isNamed: true };
  rememberPrinter(named);
  const stations = Object.entries(pairings.get()).filter(([, { id }]) => id === device.id);
  applyStationChanges(stations.map(([station]) => ({ station, device: named })));
}

/** A printer may have got another name since it was paired. */
export function refreshStoredNames(seen: readonly PrinterDevice[]): void {
  const names = new Map(seen.map(({ id, name }) => [id, name]));
  // A printer that wasn't seen, or was seen with an empty name, is compared with its own name and
  // so never counts as old.
  const isOld = ({ id, name, isNamed }: PrinterDevice) => !isNamed && (names.get(id) || name) !== name;
  const renamed = (device: PrinterDevice) =>
    isOld(device) ? { ...device, name: names.get(device.id)! } : device;
  const changes = Object.entries(pairings.get()).filter(([, device]) => isOld(device));
  applyStationChanges(changes.map(([station, device]) => ({ station, device: renamed(device) })));
  if (known.get().some(isOld)) known.set((list) => list.map(renamed));
}

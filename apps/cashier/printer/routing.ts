import { canDrive } from './openPrinter';
import { DEFAULT_STATION, KITCHEN_STATION, type PrinterDevice } from './printerDevice';
import type { PrintJobKind } from './printJob';
import { getAllStationPairings, getPrinterForStation } from './registry';

export interface ServingPrinter {
  station: string;
  device: PrinterDevice;
}

/** Where a slip may go, the nearest first. Everything ends at the cashier's printer. */
const routingChain = (kind: PrintJobKind, station: string): string[] => [
  ...new Set(
    kind === 'kitchen_ticket' && station !== DEFAULT_STATION
      ? [station, KITCHEN_STATION, DEFAULT_STATION]
      : kind === 'kitchen_ticket'
        ? [KITCHEN_STATION, DEFAULT_STATION]
        : [station, DEFAULT_STATION],
  ),
];

/**
 * The printer that a slip for this station comes out of, so that it can be laid out for its paper. One that is
 * switched off still counts: its slips wait for it.
 */
export function servingPrinter(kind: PrintJobKind, station: string): ServingPrinter | null {
  for (const each of routingChain(kind, station)) {
    const device = getPrinterForStation(each);
    if (device && canDrive(device)) return { station: each, device };
  }
  return null;
}

/** Whoever tries things out with a simulated printer isn't the kitchen. */
export function showsTicketsOnly(): boolean {
  const {
    [DEFAULT_STATION]: cashier,
    [KITCHEN_STATION]: kitchen = cashier,
    ...own
  } = getAllStationPairings();
  const printers = [kitchen, ...Object.values(own)].filter((device) => device !== undefined);
  return printers.length > 0 && printers.every(({ transport }) => transport === 'log');
}

export const hasPairedStation = (kind: PrintJobKind, station: string): boolean =>
  routingChain(kind, station).some((each) => getPrinterForStation(each) !== null);

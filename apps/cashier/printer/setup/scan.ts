import { printerLinks } from '../../platform/printer/printerLink';
import type { LinkKind, SeenPrinter } from '../../platform/printer/printerLinkTypes';
import type { PrinterDevice } from '../printerDevice';
import { tellLinkError } from '../printerErrors';
import { refreshStoredNames } from '../registry';

export interface FoundPrinter {
  device: PrinterDevice;
  /** Of a USB device: it says itself that it prints. */
  isPrinter?: boolean;
  /** How many of the same make are attached that nothing tells apart. */
  sameModel: number;
}

export const asPrinterDevice = ({ id, name }: SeenPrinter, transport: LinkKind): PrinterDevice => ({
  id,
  name,
  transport,
});

/** What this kind of link reaches now. Each id once. */
export async function findPrinters(kind: LinkKind): Promise<FoundPrinter[]> {
  const seen = await printerLinks.list(kind).catch((cause) => {
    throw tellLinkError(cause, 'printer.error.scanFailed');
  });
  const found = new Map<string, FoundPrinter>();
  for (const each of seen) {
    const { sameModel } = found.get(each.id) ?? { sameModel: 0 };
    const device = asPrinterDevice(each, kind);
    found.set(each.id, { device, isPrinter: each.isPrinter, sameModel: sameModel + 1 });
  }
  const printers = [...found.values()];
  refreshStoredNames(printers.map(({ device }) => device));
  return printers;
}

const PRINTER_NAME =
  /print|thermal|rpp\d|^pos|[-_ ]?pos[-_ ]?\d|mtp|mpt|xp-|zj-|tm-|pt-\d|prj|iware|goojprt|eppos|hoin|spp-|bixolon|epson|sunmi|star ?micronics|^\w*-?58|58mm|80mm/i;

export const isLikelyPrinter = (name: string): boolean => PRINTER_NAME.test(name);

/** Bluetooth also lists the headset of whoever works here. */
export const splitScanned = (found: readonly FoundPrinter[]) => ({
  printers: found.filter(({ device }) => isLikelyPrinter(device.name)),
  others: found.filter(({ device }) => !isLikelyPrinter(device.name)),
});

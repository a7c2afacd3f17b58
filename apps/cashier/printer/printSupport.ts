import { createChannel } from '../platform/createChannel';
import { printerLinks } from '../platform/printer/printerLink';
import { canDrive } from './openPrinter';
import { getActivePrinter, getAllStationPairings } from './registry';
import { goesByServer } from './serverLink';

/** The error of what was to be printed where nothing can be. */
export const PRINT_UNSUPPORTED = 'unsupported';

const unsupported = createChannel<string>('print unsupported');
export const subscribePrintUnsupported = unsupported.subscribe;

/** Some browsers reach no printer by themselves. The simulated one works in all. */
export const canPrintHere = (): boolean =>
  printerLinks.kinds.length > 0 || Object.values(getAllStationPairings()).some(canDrive);

/** Why there is no way to real printers: this browser lacks it, or this build of the application. */
export const UNSUPPORTED_KEY = printerLinks.pick ? 'print.unsupported.body' : 'onb.printer.unsupportedDetail';

/** For a person who asked for paper: tells them when there is no way to it, or no printer yet. */
export function ensureCanPrint(): boolean {
  const canPrint = canPrintHere();
  const hasWay = canPrint || goesByServer('lan');
  const why = hasWay && !getActivePrinter() ? 'printer.connectFirst' : !canPrint && UNSUPPORTED_KEY;
  if (why) unsupported.emit(why);
  return !why;
}

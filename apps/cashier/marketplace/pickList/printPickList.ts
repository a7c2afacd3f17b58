import { printPage } from '../../platform/printer/printPage';
import { DEFAULT_STATION } from '../../printer/printerDevice';
import { ensureCanPrint } from '../../printer/printSupport';
import { enqueuePrint } from '../../printer/queue';
import { servingPrinter } from '../../printer/routing';
import { pickPage } from './pickPage';
import { pickSlip } from './pickSlip';
import { type PickPaper, pickTexts } from './pickTexts';

/** On the till's printer, or where a browser has none, on whatever the system prints on. False when nothing was begun. */
export function printPickList(paper: PickPaper): boolean {
  const printer = servingPrinter('summary', DEFAULT_STATION);
  if (printPage && (!printer || printer.device.transport === 'log')) {
    printPage(pickPage(paper));
    return true;
  }
  if (!ensureCanPrint()) return false;
  enqueuePrint({ kind: 'summary', label: pickTexts(paper).title, payload: pickSlip(paper) });
  return true;
}

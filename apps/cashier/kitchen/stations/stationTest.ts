/*
 * Renders a kitchen ticket with a single made-up line and queues it for the given printer. The
 * text is laid out for the paper width of that device before it is queued, so the job carries a
 * finished payload.
 */
import { dateNow } from '../../api/http/serverClock';
import { currentLang, translate } from '../../i18n/translate';
import { withReceiptWidth } from '../../printer/escpos';
import { dotsToCols, paperDotsFor } from '../../printer/paperWidth';
import type { PrinterDevice } from '../../printer/printerDevice';
import { enqueuePrint } from '../../printer/queue';
import { renderKitchenTicket } from '../renderKitchenTicket';

/** A ticket for nobody, so that people see where the station's tickets come out. */
export function printStationTest(station: string, label: string, device: PrinterDevice): void {
  const lang = currentLang() ?? 'ID';
  const test = translate('stationBoard.printer.test', lang);
  // An empty station prints the label in place of the table and adds no station field; a named one
  // prints the printer's name as the number.
  const payload = withReceiptWidth(dotsToCols(paperDotsFor(device.id)), () =>
    renderKitchenTicket({
      orderId: 'station-test',
      orderNumber: station ? device.name : test.toUpperCase(),
      tableLabel: station ? test.toUpperCase() : label.toUpperCase(),
      openedAt: dateNow().toISOString(),
      cashier: '',
      lang,
      lines: [{ name: test, qty: 1, modifiers: [], note: '' }],
      ...(station && { station }),
    }),
  );
  enqueuePrint({ kind: 'test', label: `${test} · ${label}`, payload, device });
}

import { cleanStation, stationKey } from '@meradin/domain/kitchen/station';
import { getPairing } from '../api/device/pairing';
import { currentLang, translate } from '../i18n/translate';
import { receiptWidth, withReceiptWidth } from '../printer/escpos';
import { dotsToCols, paperDotsFor } from '../printer/paperWidth';
import { DEFAULT_STATION, type PrinterDevice } from '../printer/printerDevice';
import type { PrintJob, PrintRequest } from '../printer/printJob';
import { enqueuePrint } from '../printer/queue';
import { servingPrinter } from '../printer/routing';
import { renderKitchenTicket } from './renderKitchenTicket';
import type { KitchenRound, KitchenTicketLine } from './ticket';
import { trackRound } from './trackRound';

export interface RoundCallbacks {
  /** A station's ticket has printed or failed; one that has printed may still be reported as failed later. */
  onSlipSettled?: (station: string, isPrinted: boolean) => void;
  onRoundDone?: () => void;
  onRoundFailed?: (reason: string) => void;
}

export interface RouteOptions extends RoundCallbacks {
  /** What the queue has to know of each ticket. */
  job?: Pick<PrintRequest, 'orderKey' | 'volatile' | 'kitchenJobId' | 'asks'>;
}

/** How each ticket of this run is laid out for another printer's paper. */
const layouts = new WeakMap<Uint8Array, (device: PrinterDevice) => Uint8Array>();

export const ticketFor = ({ payload }: PrintJob, device: PrinterDevice): Uint8Array =>
  layouts.get(payload)?.(device) ?? payload;

/**
 * Gives each station of the kitchen its own ticket, laid out for the paper that it comes out on. Answers the stations
 * whose tickets end up at the cashier's printer.
 */
export function routeKitchenTickets(
  round: KitchenRound,
  { job, onSlipSettled, onRoundDone, onRoundFailed }: RouteOptions = {},
): { jobCount: number; unpairedStations: string[] } {
  const stations = new Map<string, { station: string; lines: KitchenTicketLine[] }>();
  for (const line of round.lines) {
    const key = stationKey(line.station);
    const known = stations.get(key);
    if (known) known.lines.push(line);
    else stations.set(key, { station: cleanStation(line.station), lines: [line] });
  }
  const tickets = [...stations.values()].map(({ station, lines }) => {
    const printer = servingPrinter('kitchen_ticket', station);
    const layOut = (device?: PrinterDevice) =>
      withReceiptWidth(device ? dotsToCols(paperDotsFor(device.id)) : receiptWidth(), () =>
        renderKitchenTicket({ ...round, station, lines }),
      );
    const payload = layOut(printer?.device);
    layouts.set(payload, layOut);
    return { station, payload, isAtCashier: printer?.station === DEFAULT_STATION };
  });

  const { orderNumber } = round;
  const { jobDone, jobFailed } = trackRound(tickets.length, { onDone: onRoundDone, onFailed: onRoundFailed });
  for (const { station, payload } of tickets) {
    enqueuePrint({
      ...job,
      kind: 'kitchen_ticket',
      label: [translate('print.job.kitchenTpl', currentLang() ?? 'ID', { number: orderNumber }), station]
        .filter(Boolean)
        .join(' · '),
      payload,
      station,
      slip: { orderNumber, station },
      tenantId: getPairing()?.tenantId,
      onDone: () => {
        onSlipSettled?.(station, true);
        jobDone();
      },
      onFailed: (reason) => {
        onSlipSettled?.(station, false);
        jobFailed(reason);
      },
    });
  }
  const unpaired = tickets.filter(({ station, isAtCashier }) => station && isAtCashier);
  return { jobCount: tickets.length, unpairedStations: unpaired.map(({ station }) => station) };
}

import { DEFAULT_STATION, KITCHEN_STATION, type PrinterDevice } from '../printer/printerDevice';
import type { PrintJob, PrintRequest } from '../printer/printJob';

type PrinterFor = (station: string) => PrinterDevice | null;

/** Somewhere there is a printer for it, and nobody is printing it again by hand. */
const isFailedTicket = ({ kind, status, device, noPrinter }: PrintJob): boolean =>
  kind === 'kitchen_ticket' && status === 'failed' && !device && !noPrinter;

/** The same for all copies of a ticket. A job of the server has one ticket for each station. */
const ticketKey = ({ id, kitchenJobId, station }: PrintJob): string =>
  kitchenJobId ? `kj:${kitchenJobId}|${station}` : `job:${id}`;

/** The tickets that no cook has seen, the oldest first; of several copies the newest stands for all. */
export function failedKitchenTickets(jobs: readonly PrintJob[], tenantId: string | undefined): PrintJob[] {
  const isOurs = (job: PrintJob) => !tenantId || !job.tenantId || job.tenantId === tenantId;
  const failed = jobs
    .filter((job) => isFailedTicket(job) && isOurs(job))
    .sort((a, b) => a.createdAt - b.createdAt);
  const newest = new Map(failed.map((job) => [ticketKey(job), job]));
  return failed.filter((job) => newest.get(ticketKey(job)) === job);
}

export const copiesOf = (jobs: readonly PrintJob[], ticket: PrintJob): PrintJob[] =>
  jobs.filter((job) => isFailedTicket(job) && ticketKey(job) === ticketKey(ticket));

/** "0042 · Bar" */
export const ticketShortName = ({ label, slip }: PrintJob): string =>
  slip ? [slip.orderNumber, slip.station].filter(Boolean).join(' · ') : label;

export function failedOnPrinter({ resolvedStation, station }: PrintJob, printerFor: PrinterFor) {
  if (resolvedStation !== undefined) return printerFor(resolvedStation);
  const chain = [station, KITCHEN_STATION, DEFAULT_STATION].filter((each, at) => each || at > 0);
  return chain.map(printerFor).find(Boolean) ?? null;
}

/** Another printer that the kitchen can reach. */
export function alternativePrinter(job: PrintJob, printerFor: PrinterFor): PrinterDevice | null {
  const failedOn = failedOnPrinter(job, printerFor);
  const others = [KITCHEN_STATION, DEFAULT_STATION].map(printerFor);
  return others.find((printer) => printer && printer.id !== failedOn?.id) ?? null;
}

interface Queue {
  enqueue: (request: PrintRequest) => PrintJob;
  cancelJob: (id: string) => unknown;
  /** The queue calls back in the middle of a step, when it can't take a change. */
  defer: (change: () => void) => void;
  /** Lays the ticket out anew for the printer's paper. */
  payloadFor?: (job: PrintJob, printer: PrinterDevice) => Uint8Array | Promise<Uint8Array>;
}

/** Prints the ticket elsewhere. `done` hears whether it is on paper; if not, it stays among the failed ones. */
export async function printFailedTicketOn(
  job: PrintJob,
  printer: PrinterDevice,
  { enqueue, cancelJob, defer, payloadFor }: Queue,
  done: (isPrinted: boolean) => void,
): Promise<void> {
  let payload = job.payload;
  try {
    payload = (await payloadFor?.(job, printer)) ?? payload;
  } catch (error) {
    console.warn('kitchen: a ticket keeps the layout of another printer', error);
  }
  const again = enqueue({
    kind: 'kitchen_ticket',
    label: job.label,
    payload,
    device: printer,
    kitchenJobId: job.kitchenJobId,
    onDone: () =>
      defer(() => {
        cancelJob(job.id);
        // Whoever waits for the failed one has its paper now.
        job.onDone?.();
        done(true);
      }),
    onFailed: () =>
      defer(() => {
        cancelJob(again.id);
        done(false);
      }),
  });
}

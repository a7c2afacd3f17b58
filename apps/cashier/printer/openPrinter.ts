import { printerLinks } from '../platform/printer/printerLink';
import { LinkTransport } from './linkTransport';
import type { PrinterDevice } from './printerDevice';
import { canLink } from './serverLink';
import { SimulatedTransport } from './simulatedPrinter';
import type { PrinterTransport } from './transport';

/** Whether this build and browser can drive it at all. */
export const canDrive = ({ transport }: PrinterDevice): boolean => transport === 'log' || canLink(transport);

const makeTransport = (device: PrinterDevice): PrinterTransport =>
  device.transport === 'log' ? new SimulatedTransport(device) : new LinkTransport(device);

/** A printer that didn't answer is asked again only briefly for a while, or each slip would wait 15 seconds. */
const SHORT_CONNECT_MS = 4500;
const SHORT_FOR_MS = 60_000;

const transports = new Map<string, PrinterTransport>();
const shortUntil = new Map<string, number>();

/** One transport for a printer, however many stations it serves: most printers take a single connection. */
export async function openPrinter(device: PrinterDevice, { full = false } = {}): Promise<PrinterTransport> {
  const transport = transports.get(device.id) ?? makeTransport(device);
  transports.set(device.id, transport);
  if (transport.isConnected()) return transport;
  const short = !full && Date.now() < (shortUntil.get(device.id) ?? 0);
  const startedAt = Date.now();
  try {
    await transport.connect(short ? { timeoutMs: SHORT_CONNECT_MS } : {});
    shortUntil.delete(device.id);
    return transport;
  } catch (error) {
    const tookLong = Date.now() - startedAt >= SHORT_CONNECT_MS;
    if (!short && tookLong) shortUntil.set(device.id, Date.now() + SHORT_FOR_MS);
    throw error;
  }
}

/** Forgets the link as well as what the browser was allowed. */
export async function forgetPrinterLink(device: PrinterDevice): Promise<void> {
  const transport = transports.get(device.id);
  transports.delete(device.id);
  await transport?.disconnect();
  if (device.transport !== 'log' && printerLinks.kinds.includes(device.transport)) {
    await printerLinks.forget(device.transport, device.id).catch(() => {});
  }
}

/*
 * Reaches printers through the browser's serial ports. Listing and picking make an id of a port;
 * opening and forgetting go the other way, comparing the id with each port that the browser has
 * allowed. An open port becomes a link that sends in timed chunks and reports how far it came
 * instead of throwing, and a question is sent by that same `write`.
 */
import { inTime } from '../inTime';
import { encodeWebPrinterId, identityOfPort, parseWebPrinterId, sameDevice } from './printerLinkId.web';
import { type PrinterLink, PrinterLinkError, type SeenPrinter } from './printerLinkTypes';

/** What most receipt printers are set to. Bluetooth ports take any. */
const BAUD = 9600;
/**
 * The time limit holds for one chunk, so a long slip may take longer in all as long as it moves
 * on.
 */
const CHUNK = 1024;
const STUCK_MS = 15_000;

function seen(port: SerialPort): SeenPrinter {
  const identity = identityOfPort(port.getInfo(), BAUD);
  // A browser doesn't tell the name under which it showed the port.
  const name = identity.kind === 'serial' && identity.link === 'bt' ? 'Printer Bluetooth' : 'Printer serial';
  return { id: encodeWebPrinterId(identity, name), name };
}

async function allowed(id: string): Promise<SerialPort | undefined> {
  const wanted = parseWebPrinterId(id);
  const ports = await navigator.serial.getPorts();
  // The speed given here doesn't matter, since `sameDevice` leaves it out. An id that can't be
  // read matches no port.
  return ports.find((port) => wanted && sameDevice(identityOfPort(port.getInfo(), BAUD), wanted));
}

export const listSerial = async () => (await navigator.serial.getPorts()).map(seen);
export const pickSerial = async () => seen(await navigator.serial.requestPort());
export const forgetSerial = async (id: string) => (await allowed(id))?.forget();

export async function openSerial(id: string, timeoutMs: number): Promise<PrinterLink> {
  const port = await allowed(id);
  if (!port) throw new PrinterLinkError('printer_needs_grant');
  const identity = parseWebPrinterId(id);
  try {
    // The speed comes from the id, so a printer set to another one is opened as its id says.
    const baudRate = identity?.kind === 'serial' ? identity.baud : BAUD;
    await inTime(port.open({ baudRate }), timeoutMs, () => {
      throw new PrinterLinkError('printer_unreachable');
    });
  } catch (cause) {
    // A slow port that opens after all would stay open and refuse the next try.
    await port.close().catch(() => {});
    throw new PrinterLinkError('printer_unreachable', { cause });
  }
  return linkTo(port);
}

const linkTo = (port: SerialPort): PrinterLink => ({
  async write(bytes) {
    let taken = 0;
    const writer = port.writable?.getWriter();
    try {
      if (!writer) throw new PrinterLinkError('printer_unreachable');
      // 2500 bytes go as 1024, 1024 and 452. If the last one sticks, `taken` is 2048, as a chunk
      // counts only once it is through.
      while (taken < bytes.length) {
        const chunk = bytes.subarray(taken, taken + CHUNK);
        await inTime(writer.write(chunk), STUCK_MS, () => {
          throw new PrinterLinkError('printer_stuck');
        });
        taken += chunk.length;
      }
      return { taken };
    } catch (error) {
      // What still waits would keep the port from closing.
      void writer?.abort().catch(() => {});
      return { taken, error };
    } finally {
      // A stream that is still locked gives out no second writer, and its port can't be closed.
      writer?.releaseLock();
    }
  },
  async ask(question, timeoutMs) {
    const { taken } = await this.write(question);
    // Half a question gets no answer, so reading starts only when all of it was taken.
    const reader = taken === question.length ? port.readable?.getReader() : undefined;
    if (!reader) return null;
    try {
      const read = reader.read().then(({ value }) => value?.[0] ?? null);
      return await inTime(read, timeoutMs, () => {
        // Ends the read that still waits; otherwise it could swallow the answer to a later
        // question.
        void reader.cancel();
        return null;
      });
    } catch {
      return null;
    } finally {
      reader.releaseLock();
    }
  },
  close: () => port.close(),
});

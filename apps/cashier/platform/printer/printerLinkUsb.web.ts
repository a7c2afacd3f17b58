/*
 * Reaches USB printers from the browser. An id leads to one of the devices that the person has
 * allowed, and the device's own description tells which part to claim and where to send. The link
 * made from that sends in timed chunks and reports how far it came instead of throwing. A question
 * goes out by the same `write`, and at most one read per link waits for answers.
 */
import { inTime } from '../inTime';
import { encodeWebPrinterId, identityOfUsb, parseWebPrinterId, sameDevice } from './printerLinkId.web';
import { type PrinterLink, PrinterLinkError, type SeenPrinter } from './printerLinkTypes';

/**
 * The class by which a part of a device says that it prints. It also filters the browser's list in
 * `pickUsb`.
 */
const PRINTER_CLASS = 7;
const CHUNK = 4096;
/** A printer that feeds a long picture is silent for a while; one without paper stays so. */
const STUCK_MS = 15_000;

/**
 * What it takes to claim one part of a device and send to it. Without `in` the part can't answer,
 * and `ask` gives null at once.
 */
interface Entrance {
  configuration: number;
  interface: number;
  alternate: number;
  isPrinter: boolean;
  out: number;
  in?: number;
}

/** Where a device takes data, its printer part first. */
function entranceOf(device: USBDevice): Entrance | undefined {
  const entrances = device.configurations.flatMap((configuration) =>
    configuration.interfaces.flatMap((part) =>
      part.alternates.flatMap((alternate): Entrance[] => {
        const bulk = alternate.endpoints.filter((endpoint) => endpoint.type === 'bulk');
        const out = bulk.find((endpoint) => endpoint.direction === 'out')?.endpointNumber;
        // A part that takes no bulk data can't be printed to.
        if (out === undefined) return [];
        return [
          {
            configuration: configuration.configurationValue,
            interface: part.interfaceNumber,
            alternate: alternate.alternateSetting,
            isPrinter: alternate.interfaceClass === PRINTER_CLASS,
            out,
            in: bulk.find((endpoint) => endpoint.direction === 'in')?.endpointNumber,
          },
        ];
      }),
    ),
  );
  // With part 0 of class 3 and part 1 of class 7, part 1 wins. If no part says that it prints, the
  // first that takes data is used, with `isPrinter` false. Undefined only when none takes any.
  return entrances.find((entrance) => entrance.isPrinter) ?? entrances[0];
}

const seen = (device: USBDevice): SeenPrinter => ({
  id: encodeWebPrinterId(identityOfUsb(device)),
  name: device.productName?.trim() || 'Printer USB',
  isPrinter: entranceOf(device)?.isPrinter ?? false,
});

async function allowed(id: string): Promise<USBDevice | undefined> {
  const wanted = parseWebPrinterId(id);
  const devices = await navigator.usb.getDevices();
  return devices.find((device) => wanted && sameDevice(identityOfUsb(device), wanted));
}

export const listUsb = async () => (await navigator.usb.getDevices()).map(seen);

export async function pickUsb(anyDevice: boolean): Promise<SeenPrinter> {
  // No filters means that the browser lists every device, also one that doesn't say it prints.
  return seen(
    await navigator.usb.requestDevice({ filters: anyDevice ? [] : [{ classCode: PRINTER_CLASS }] }),
  );
}

export const forgetUsb = async (id: string) => (await allowed(id))?.forget();

export async function openUsb(id: string): Promise<PrinterLink> {
  const device = await allowed(id);
  if (!device) throw new PrinterLinkError('printer_needs_grant');
  const entrance = entranceOf(device);
  if (!entrance) throw new PrinterLinkError('printer_unreachable');
  try {
    // The order is fixed: a device must be open before its configuration is chosen, configured
    // before a part is claimed, and the part claimed before its alternate is set.
    await device.open();
    if (device.configuration?.configurationValue !== entrance.configuration) {
      await device.selectConfiguration(entrance.configuration);
    }
    await device.claimInterface(entrance.interface);
    // A freshly claimed part already stands at alternate 0.
    if (entrance.alternate > 0) await device.selectAlternateInterface(entrance.interface, entrance.alternate);
  } catch (cause) {
    // Otherwise a half-opened device would stay open. A failure to close is dropped so that the
    // first cause is the one told.
    await device.close().catch(() => {});
    // The system's own driver, or another page, holds the printer.
    const isHeld = cause instanceof DOMException && ['SecurityError', 'NetworkError'].includes(cause.name);
    throw new PrinterLinkError(isHeld ? 'printer_usb_blocked' : 'printer_unreachable', { cause });
  }
  return linkTo(device, entrance);
}

function linkTo(device: USBDevice, entrance: Entrance): PrinterLink {
  /** Can't be called off: an answer that comes late is the next question's. */
  let answer: Promise<number | null> | null = null;
  const listen = async (endpoint: number) => {
    // Only the first byte of an answer counts; an empty one gives null.
    const { data } = await device.transferIn(endpoint, 64);
    return data?.byteLength ? data.getUint8(0) : null;
  };
  return {
    async write(bytes) {
      let taken = 0;
      try {
        while (taken < bytes.length) {
          const chunk = Uint8Array.from(bytes.subarray(taken, taken + CHUNK));
          const { bytesWritten, status } = await inTime(
            device.transferOut(entrance.out, chunk),
            STUCK_MS,
            () => {
              throw new PrinterLinkError('printer_stuck');
            },
          );
          // Counted before the status is looked at, because a stalled transfer may still have
          // taken some. After a full chunk of 4096, a stall at 904 gives 5000.
          taken += bytesWritten;
          if (status !== 'ok') throw new PrinterLinkError('printer_unreachable');
        }
        return { taken };
      } catch (error) {
        return { taken, error };
      }
    },
    async ask(question, timeoutMs) {
      if (entrance.in === undefined) return null;
      // Without paper it may take nothing more, and all other slips wait behind this one.
      const { taken } = await this.write(question);
      if (taken < question.length) return null;
      // If an earlier question ran out of time, its read is still waiting, and this one joins it
      // instead of starting a second. Once it settles, `answer` is empty again and the next
      // question reads anew. A failed read counts as no answer.
      answer ??= listen(entrance.in)
        .catch(() => null)
        .finally(() => {
          answer = null;
        });
      // The limit ends only the waiting; the read itself goes on.
      return inTime(answer, timeoutMs, () => null);
    },
    close: () => device.close(),
  };
}

import { forgetSerial, listSerial, openSerial, pickSerial } from './printerLinkSerial.web';
import type { LinkKind, PrinterLinks } from './printerLinkTypes';
import { forgetUsb, listUsb, openUsb, pickUsb } from './printerLinkUsb.web';

// Both are missing in some browsers, and everywhere on pages that came without https.
const kinds: LinkKind[] = [];
if (typeof navigator !== 'undefined') {
  if ('usb' in navigator) kinds.push('usb');
  if ('serial' in navigator) kinds.push('serial');
}

/** A page can't reach the network's printers by itself. */
export const printerLinks: PrinterLinks = {
  kinds,
  list: (kind) => (kind === 'usb' ? listUsb() : listSerial()),
  open: (kind, id, { timeoutMs }) => (kind === 'usb' ? openUsb(id) : openSerial(id, timeoutMs)),
  async pick(kind, { anyDevice = false } = {}) {
    try {
      return await (kind === 'usb' ? pickUsb(anyDevice) : pickSerial());
    } catch (error) {
      // The person closed the browser's list.
      if (error instanceof DOMException && error.name === 'NotFoundError') return null;
      throw error;
    }
  },
  forget: (kind, id) => (kind === 'usb' ? forgetUsb(id) : forgetSerial(id)).then(() => {}),
};

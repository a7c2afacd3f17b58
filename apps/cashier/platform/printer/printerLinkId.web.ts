/// <reference types="w3c-web-serial" />
/// <reference types="w3c-web-usb" />
/**
 * Browsers give a device no lasting id, so one is made of what it says of itself. Text such as
 * "usb:04b8:0202:X5QK" or "serial:usb:1a86:7523:9600:Kasir" leads back to the device among those that the person
 * has allowed.
 */
export type PrinterIdentity =
  | { kind: 'usb'; vendorId: number; productId: number; serial: string | null }
  | { kind: 'serial'; link: 'bt' | 'usb' | 'unknown'; a: string; b: string; baud: number };

const hex4 = (value: number) => value.toString(16).padStart(4, '0');
/**
 * Small letters only, as `hex4` writes them, so that a number has one spelling in an id.
 */
const HEX4 = /^[0-9a-f]{4}$/;
/**
 * Bluetooth's standard services differ only in these four digits; the rest is the same for all of
 * them.
 */
const SHORT_SERVICE = /^0000([0-9a-f]{4})-0000-1000-8000-00805f9b34fb$/i;

/**
 * Colons part the fields. A USB serial number may hold some, because it comes last and is joined
 * again when read; a port's name must be a single field, so its colons become spaces. For USB the
 * name is left out.
 */
export function encodeWebPrinterId(identity: PrinterIdentity, name = ''): string {
  if (identity.kind === 'usb') {
    return `usb:${hex4(identity.vendorId)}:${hex4(identity.productId)}:${identity.serial ?? ''}`;
  }
  const { link, a, b, baud } = identity;
  return ['serial', link, a, b, baud, name.replaceAll(':', ' ')].join(':');
}

export function parseWebPrinterId(id: string): PrinterIdentity | null {
  const [kind, first = '', second = '', third = '', fourth = '', ...rest] = id.split(':');
  if (kind === 'usb' && HEX4.test(first) && HEX4.test(second) && id.split(':').length >= 4) {
    // "usb:04b8:0202:A:7" falls into five pieces, and the last two become "A:7" again. An empty
    // serial number is read as null.
    const serial = id.split(':').slice(3).join(':');
    return {
      kind,
      vendorId: Number.parseInt(first, 16),
      productId: Number.parseInt(second, 16),
      serial: serial || null,
    };
  }
  // `rest` is the name, which must be there even if empty. It isn't part of the identity.
  if (kind !== 'serial' || rest.length !== 1) return null;
  if (first !== 'bt' && first !== 'usb' && first !== 'unknown') return null;
  if (!/^[1-9]\d*$/.test(fourth)) return null;
  return { kind, link: first, a: second, b: third, baud: Number(fourth) };
}

export const identityOfUsb = (device: USBDevice): PrinterIdentity => ({
  kind: 'usb',
  vendorId: device.vendorId,
  productId: device.productId,
  serial: device.serialNumber || null,
});

/**
 * A port doesn't tell its speed, so the caller gives it. The number 0x1101 and the long text for
 * the same service both become "1101"; a service with another long id keeps it whole, in small
 * letters.
 */
export function identityOfPort(port: Partial<SerialPortInfo>, baud: number): PrinterIdentity {
  const { bluetoothServiceClassId: service, usbVendorId, usbProductId } = port;
  if (service !== undefined) {
    const a = typeof service === 'number' ? hex4(service) : (SHORT_SERVICE.exec(service)?.[1] ?? service);
    return { kind: 'serial', link: 'bt', a: a.toLowerCase(), b: '', baud };
  }
  if (usbVendorId === undefined || usbProductId === undefined) {
    return { kind: 'serial', link: 'unknown', a: '', b: '', baud };
  }
  return { kind: 'serial', link: 'usb', a: hex4(usbVendorId), b: hex4(usbProductId), baud };
}

/** The speed says how to talk to a device, not which one it is. */
export function sameDevice(one: PrinterIdentity, other: PrinterIdentity): boolean {
  // An empty serial number counts as none.
  if (one.kind === 'usb' && other.kind === 'usb') {
    return (
      one.vendorId === other.vendorId &&
      one.productId === other.productId &&
      (one.serial || null) === (other.serial || null)
    );
  }
  if (one.kind !== 'serial' || other.kind !== 'serial') return false;
  return one.link === other.link && one.a === other.a && one.b === other.b;
}

/*
 * Drives the browser's USB link against one made-up device on `navigator.usb`, and checks the text
 * of ids by itself. The tests share that device and steer it through `isHeld`, `isFull` and
 * `takes`, so what one leaves behind holds for the next. The link goes through its real steps:
 * finding the device by id, claiming its printing part, sending in chunks.
 */
import { expect, test, vi } from 'vitest';
import { encodeWebPrinterId, identityOfPort, parseWebPrinterId, sameDevice } from './printerLinkId';

/** A cheap printer on the cable: a part that isn't for printing, then the one that is. */
const printer = vi.hoisted(() => {
  const bulk = (direction: string, endpointNumber: number) => ({ type: 'bulk', direction, endpointNumber });
  const part = (interfaceNumber: number, interfaceClass: number) => ({
    interfaceNumber,
    alternates: [
      {
        alternateSetting: 0,
        interfaceClass,
        endpoints: [bulk('out', interfaceNumber + 1), bulk('in', interfaceNumber + 1)],
      },
    ],
  });
  const device = {
    vendorId: 0x4b8,
    productId: 0x202,
    serialNumber: 'A:7',
    productName: 'TM-T82 ',
    configurations: [{ configurationValue: 1, interfaces: [part(0, 3), part(1, 7)] }],
    configuration: { configurationValue: 1 },
    isHeld: false,
    isFull: false,
    takes: Number.POSITIVE_INFINITY,
    open: async () => {},
    close: async () => {},
    async claimInterface() {
      if (device.isHeld) throw new DOMException('held', 'NetworkError');
    },
    async transferOut(endpoint: number, data: Uint8Array) {
      // Part 0 takes data too, at endpoint 1. Only part 1, of class 7, has endpoint 2, so a link
      // that chose the first part would fail here.
      if (endpoint !== 2) throw new Error('not the printer');
      // Never settles, like a printer that has stopped taking data.
      if (device.isFull) await new Promise(() => {});
      if (device.takes < data.length) return { bytesWritten: device.takes, status: 'stall' };
      device.takes -= data.length;
      return { bytesWritten: data.length, status: 'ok' };
    },
  };
  Object.assign(navigator, { usb: { getDevices: async () => [device] } });
  return device;
});

/**
 * Loaded only when a test asks: the module looks at `navigator` once, as it loads, and `usb` must
 * be there by then.
 */
const link = async () => (await import('./printerLink')).printerLinks;
const open = async () =>
  (await link()).open('usb', 'usb:04b8:0202:A:7', { timeoutMs: 1000, onEnd: () => {} });

test('a browser lists the printers that it may use, and writes to the part that prints', async () => {
  expect(await (await link()).list('usb')).toEqual([
    { id: 'usb:04b8:0202:A:7', name: 'TM-T82', isPrinter: true },
  ]);
  expect(await (await open()).write(new Uint8Array(10_000))).toEqual({ taken: 10_000 });
  // The first chunk of 4096 leaves 904. The second is larger than that, so 904 are taken with a
  // stall, and 4096 + 904 gives 5000.
  printer.takes = 5000;
  expect(await (await open()).write(new Uint8Array(10_000))).toMatchObject({ taken: 5000 });
});

test('a printer that takes nothing more keeps nobody waiting for its answer', async () => {
  const opened = await open();
  vi.useFakeTimers();
  printer.isFull = true;
  const asked = vi.fn();
  void opened.ask(Uint8Array.of(16, 4, 4), 800).then(asked);
  // The wait that runs out is the 15 seconds for a stuck chunk, not the question's 800 ms: the
  // question itself never gets through, so nobody listens for an answer.
  await vi.advanceTimersByTimeAsync(15_000);
  expect(asked).toHaveBeenCalledExactlyOnceWith(null);
  printer.isFull = false;
  vi.useRealTimers();
});

test('says what stands between the page and its printer', async () => {
  printer.isHeld = true;
  await expect(open()).rejects.toMatchObject({ code: 'printer_usb_blocked' });
  // Without a serial number the id fits no allowed device, as this one says "A:7". That is found
  // out before anything is opened, so `isHeld` plays no part.
  const other = (await link()).open('usb', 'usb:04b8:0202:', { timeoutMs: 1000, onEnd: () => {} });
  await expect(other).rejects.toMatchObject({ code: 'printer_needs_grant' });
});

// Refused are capital hex digits, a USB id without the colon before its serial number, a colon too
// many after a serial port's speed, and a speed of 0.
test.each([
  ['usb:04b8:0202:', { kind: 'usb', vendorId: 0x4b8, productId: 0x202, serial: null }],
  ['usb:04B8:0202:', null],
  ['usb:04b8:0202', null],
  ['serial:bt:1101::9600:Kasir', { kind: 'serial', link: 'bt', a: '1101', b: '', baud: 9600 }],
  ['serial:bt:1101::9600:Kasir:2', null],
  ['serial:bt:1101::0:Kasir', null],
  ['192.168.1.50:9100', null],
])('the id "%s" leads to %o', (id, identity) => {
  expect(parseWebPrinterId(id)).toEqual(identity);
});

test('a serial port is the same one at any speed', () => {
  const port = { bluetoothServiceClassId: '00001101-0000-1000-8000-00805F9B34FB' };
  const [slow, fast] = [identityOfPort(port, 9600), identityOfPort(port, 115_200)];
  expect(sameDevice(slow, fast)).toBe(true);
  // The long service id shrinks to its four digits, and the colon in the name becomes a second
  // space.
  expect(encodeWebPrinterId(fast, 'Kasir: depan')).toBe('serial:bt:1101::115200:Kasir  depan');
  expect(sameDevice(slow, identityOfPort({}, 9600))).toBe(false);
});

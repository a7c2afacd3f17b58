import { requireOptionalNativeModule } from 'expo';
// biome-ignore lint/correctness/useReactNativePlatformComponents: the browser has its own version of this file.
import { PermissionsAndroid, Platform } from 'react-native';
import { type LinkKind, PrinterLinkError, type PrinterLinks, type SeenPrinter } from './printerLinkTypes';

/** The part in the device's own language. It keeps several links open, each known by a number. */
interface NativeLinks {
  list: (kind: LinkKind) => Promise<SeenPrinter[]>;
  /** Bluetooth: the address of a paired device. Network: host and port. USB: the id that `list` gave. */
  open: (kind: LinkKind, id: string, timeoutMs: number) => Promise<number>;
  /** Answers how many bytes were taken, and why no more. */
  write: (link: number, bytes: Uint8Array) => Promise<{ taken: number; error?: string }>;
  ask: (link: number, question: Uint8Array, timeoutMs: number) => Promise<number | null>;
  close: (link: number) => Promise<void>;
  addListener: (
    event: 'end',
    listener: (event: { link: number; error: string | null }) => void,
  ) => { remove: () => void };
}

const native = requireOptionalNativeModule<NativeLinks>('MeradinPrinterLinks');

export const printerLinks: PrinterLinks = {
  kinds: native ? ['bluetooth', 'lan', 'usb'] : [],

  async list(kind) {
    if (kind === 'bluetooth') await allowBluetooth();
    return native!.list(kind);
  },

  async open(kind, id, { timeoutMs, onEnd }) {
    if (kind === 'bluetooth') await allowBluetooth();
    const link = await native!.open(kind, id, timeoutMs);
    const listening = native!.addListener('end', (event) => {
      if (event.link !== link) return;
      // Nobody closes what has ended by itself.
      listening.remove();
      onEnd(event.error);
    });
    return {
      write: (bytes) => native!.write(link, bytes),
      ask: (question, answerMs) => native!.ask(link, question, answerMs),
      close() {
        listening.remove();
        return native!.close(link);
      },
    };
  },

  pick: null,
  forget: async () => {},
};

async function allowBluetooth(): Promise<void> {
  const { BLUETOOTH_CONNECT, BLUETOOTH_SCAN, ACCESS_FINE_LOCATION } = PermissionsAndroid.PERMISSIONS;
  const wanted =
    Number(Platform.Version) >= 31 ? [BLUETOOTH_CONNECT!, BLUETOOTH_SCAN!] : [ACCESS_FINE_LOCATION!];
  const answers = await PermissionsAndroid.requestMultiple(wanted).catch((cause) => {
    throw new PrinterLinkError('bluetooth_ask_failed', { cause });
  });
  if (wanted.some((permission) => answers[permission] !== 'granted')) {
    throw new PrinterLinkError('bluetooth_denied');
  }
}

import type { NetworkPrinterWay, NetworkSlipOutcome } from '@meradin/wire/device/networkPrinters';
import { askPrinterWay, sendNetworkSlip } from '../api/device/networkPrinters';
import { printerLinks } from '../platform/printer/printerLink';
import {
  type LinkKind,
  type PrinterLink,
  PrinterLinkError,
  type PrinterLinks,
} from '../platform/printer/printerLinkTypes';
import { secureUuidV4 } from '../platform/random';
import { tickSetTimeout } from '../platform/tickSource';
import { ErrPartialWrite, ErrPrinterUnreachable } from './printerErrors';

const JUST_NOW_MS = 2000;
const SILENCE_MS = 30_000;
const ASK_AGAIN_MS = 1000;
/** What a printer with paper answers. */
const HAS_PAPER = 0x12;

/** A page can't reach the printers of the network: the server passes its slips on. */
export const goesByServer = (kind: LinkKind): boolean => kind === 'lan' && Boolean(printerLinks.pick);

export const canLink = (kind: LinkKind): boolean => printerLinks.kinds.includes(kind) || goesByServer(kind);

export const openLink: PrinterLinks['open'] = (kind, id, options) =>
  goesByServer(kind) ? openByServer(id) : printerLinks.open(kind, id, options);

async function openByServer(address: string): Promise<PrinterLink> {
  const way = await askPrinterWay(address).catch((cause) => {
    throw new PrinterLinkError('printer_server_away', { cause });
  });
  if (!way) throw new PrinterLinkError('printer_not_open');
  let answeredAt = performance.now();
  let paper = HAS_PAPER;
  return {
    async write(bytes) {
      // Each slip needs an answer of its own: a till that has lost the server since must not take it for half printed.
      if (performance.now() - answeredAt > JUST_NOW_MS) return { taken: 0 };
      answeredAt = Number.NEGATIVE_INFINITY;
      const { outcome, paper_status = HAS_PAPER } = await passOn(address, way, bytes);
      paper = paper_status;
      if (outcome === 'partial') throw new ErrPartialWrite();
      // Not as a link that was dead already: sent again at once, the pulse for a drawer would come too late.
      if (outcome === 'untaken') throw new ErrPrinterUnreachable('printer.error.connectFailed');
      return { taken: bytes.length };
    },
    ask: async () => paper,
    close: async () => {},
  };
}

/** Asks again until the server says what became of the slip. */
async function passOn(
  address: string,
  { run, asked_at }: NetworkPrinterWay,
  bytes: Uint8Array,
): Promise<NetworkSlipOutcome> {
  const id = secureUuidV4();
  let heardAt = performance.now();
  while (performance.now() - heardAt < SILENCE_MS) {
    try {
      const answer = await sendNetworkSlip({ id, address, run, asked_at }, bytes);
      if (answer.outcome !== 'waiting') return answer;
      heardAt = performance.now();
    } catch {
      await new Promise<void>((go) => tickSetTimeout(go, ASK_AGAIN_MS));
    }
  }
  return { outcome: 'partial' };
}

import { feedMs } from '@meradin/domain/device/feedMs';
import { inTime } from '../platform/inTime';
import type { LinkKind, PrinterLink } from '../platform/printer/printerLinkTypes';
import { tickClearTimeout, tickSetTimeout } from '../platform/tickSource';
import type { PrinterDevice } from './printerDevice';
import {
  ErrNoPaper,
  ErrPartialWrite,
  ErrPrinterUnreachable,
  ErrUnsupported,
  tellLinkError,
} from './printerErrors';
import { canLink, openLink } from './serverLink';
import type { PrinterTransport, WriteOptions } from './transport';

const CONNECT_MS = 15_000;
const LAN_PORT = 9100;
/** A network printer talks to one till at a time, so the other tills get their turn soon. */
const LAN_IDLE_MS = 3000;
/** DLE EOT 4: is there paper? */
const PAPER_QUESTION = Uint8Array.of(16, 4, 4);
const ANSWER_MS = 800;
/** In bytes. A printer answers only after what it is still printing, and a long slip takes longer than anyone waits. */
const SHORT_SLIP = 4096;

/** The link to one real printer. */
export class LinkTransport implements PrinterTransport {
  #link: PrinterLink | null = null;
  #idle: unknown;
  #lastWrite?: WriteOptions['onLateFailure'];
  /** Why the open link ended by itself, if what it took may be lost. */
  #brokeWith: string | null = null;
  #hasAnswered = false;
  /** After the last slip, on the link that is open. */
  #answersHere = false;
  /** Many cheap printers never answer; they are asked once. */
  #isSilent = false;

  constructor(readonly device: PrinterDevice) {}

  isConnected = () => this.#link !== null;

  async connect({ timeoutMs = CONNECT_MS } = {}): Promise<void> {
    const { transport, id } = this.device;
    const kind = transport as LinkKind;
    if (!canLink(kind)) throw new ErrUnsupported('printer.error.unsupported');
    const address = kind === 'lan' ? lanAddress(id) : id;
    await this.disconnect();
    this.#brokeWith = null;
    this.#answersHere = false;
    try {
      const opening = openLink(kind, address, {
        timeoutMs,
        onEnd: (error) => {
          this.#link = null;
          this.#brokeWith = error;
          if (error !== null) this.#lastWrite?.(this.#told(error, 'printer.error.sendFailed').message);
        },
      });
      this.#link = await inTime(opening, timeoutMs, () => {
        // Left open, a link that comes late would keep the printer from everyone.
        void opening.then((link) => link.close()).catch(() => {});
        throw new ErrPrinterUnreachable('printer.error.noAnswerTpl', { n: Math.round(timeoutMs / 1000) });
      });
    } catch (error) {
      throw this.#told(error, 'printer.error.connectFailed');
    }
  }

  async disconnect(): Promise<void> {
    tickClearTimeout(this.#idle);
    const link = this.#link;
    this.#link = null;
    await link?.close().catch(() => {});
  }

  async write(bytes: Uint8Array, { fresh = false, onLateFailure }: WriteOptions = {}): Promise<void> {
    tickClearTimeout(this.#idle);
    const reopened = fresh || !this.#link;
    if (reopened) await this.connect();
    this.#lastWrite = undefined;
    let { taken, error } = await this.#link!.write(bytes);
    if (taken === 0 && bytes.length > 0 && !reopened) {
      // The link had died since the last slip, and nothing of this one is on paper.
      await this.connect();
      ({ taken, error } = await this.#link!.write(bytes));
    }
    if (taken < bytes.length) {
      await this.disconnect();
      throw taken > 0 ? new ErrPartialWrite(error) : this.#told(error, 'printer.error.sendFailed');
    }
    await this.#checkPaper(bytes);
    // Without an answer, nobody knows how much of it came out before the link broke.
    if (this.#brokeWith !== null) throw new ErrPartialWrite(this.#brokeWith);
    this.#lastWrite = onLateFailure;
    if (this.device.transport === 'lan') this.#idle = tickSetTimeout(() => this.disconnect(), LAN_IDLE_MS);
  }

  async #checkPaper(slip: Uint8Array): Promise<void> {
    if (this.#isSilent) return;
    const isShort = slip.length <= SHORT_SLIP;
    // The network doesn't tell of a printer that has lost its power, and takes slips for it all the same.
    const mustAnswer = this.#answersHere && isShort && this.device.transport === 'lan';
    const patienceMs = mustAnswer ? feedMs(slip) : ANSWER_MS;
    const answer = (await this.#link?.ask(PAPER_QUESTION, patienceMs).catch(() => null)) ?? null;
    if (answer === null && mustAnswer && this.#link) {
      await this.disconnect();
      throw new ErrPartialWrite();
    }
    // Four bits of every answer are fixed; anything else is no answer to this question.
    if (answer === null || (answer & 0x93) !== 0x12) {
      this.#isSilent = !this.#hasAnswered && isShort;
      this.#answersHere = false;
      return;
    }
    this.#hasAnswered = true;
    this.#answersHere = true;
    if ((answer & 0x60) !== 0) throw new ErrNoPaper('printer.error.noPaper');
  }

  #told = (cause: unknown, key: string): Error => tellLinkError(cause, key, this.device.name);
}

function lanAddress(id: string): string {
  const [host = '', port = String(LAN_PORT)] = id.split(':');
  if (!host.trim()) throw new ErrPrinterUnreachable('printer.error.noAddress');
  if (!(Number(port) > 0)) throw new ErrPrinterUnreachable('printer.error.badPort');
  return `${host.trim()}:${Number(port)}`;
}

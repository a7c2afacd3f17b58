import { feedMs } from '@meradin/domain/device/feedMs';
import type { NetworkSlipOutcome } from '@meradin/wire/device/networkPrinters';
import { PrinterConnection } from './printerConnection.ts';

/** A printer serves one at a time, and tablets that print by themselves want their turn. */
const IDLE_MS = 3000;
/** Longer than any till asks. */
const KNOWN_MS = 120_000;

const PARTIAL = { outcome: 'partial' } as const;
const UNTAKEN = { outcome: 'untaken' } as const;

interface Waiting {
  bytes: Uint8Array;
  tell: (outcome: NetworkSlipOutcome) => void;
  patience: NodeJS.Timeout;
}

const lines = new Map<string, PrinterLine>();

/** What becomes of a slip that came before. */
export const findSlip = (address: string, id: string): Promise<NetworkSlipOutcome> | undefined =>
  lines.get(address)?.slips.get(id);

/** Given back when its turn doesn't come in time. */
export function printSlip(
  address: string,
  id: string,
  bytes: Uint8Array,
  patienceMs: number,
): Promise<NetworkSlipOutcome> {
  const line = lines.get(address) ?? new PrinterLine(address);
  lines.set(address, line);
  const outcome = line.print(bytes, patienceMs);
  line.slips.set(id, outcome);
  const forget = () => {
    line.slips.delete(id);
    if (line.slips.size === 0) lines.delete(address);
  };
  void outcome.then(() => setTimeout(forget, KNOWN_MS).unref());
  return outcome;
}

/** All who print at one printer, in turn and over one connection. */
class PrinterLine {
  readonly slips = new Map<string, Promise<NetworkSlipOutcome>>();
  readonly #address: string;
  #waiting: Waiting[] = [];
  #isBusy = false;
  #connection: PrinterConnection | null = null;
  #idle: NodeJS.Timeout | undefined;

  constructor(address: string) {
    this.#address = address;
  }

  print(bytes: Uint8Array, patienceMs: number): Promise<NetworkSlipOutcome> {
    if (patienceMs <= 0) return Promise.resolve(UNTAKEN);
    const outcome = new Promise<NetworkSlipOutcome>((tell) => {
      const slip = { bytes, tell, patience: setTimeout(() => this.#giveBack(slip), patienceMs) };
      this.#waiting.push(slip);
    });
    if (!this.#isBusy) void this.#serve();
    return outcome;
  }

  #giveBack(slip: Waiting): void {
    clearTimeout(slip.patience);
    this.#waiting = this.#waiting.filter((each) => each !== slip);
    slip.tell(UNTAKEN);
  }

  async #serve(): Promise<void> {
    this.#isBusy = true;
    clearTimeout(this.#idle);
    for (let slip = this.#waiting.shift(); slip; slip = this.#waiting.shift()) {
      clearTimeout(slip.patience);
      if (!this.#connection?.isOpen) this.#connection = await PrinterConnection.open(this.#address);
      if (this.#connection) {
        slip.tell(await this.#send(this.#connection, slip.bytes));
      } else {
        // Nobody else waits as long for a printer that is off.
        for (const each of [slip, ...this.#waiting]) this.#giveBack(each);
      }
    }
    this.#isBusy = false;
    this.#idle = setTimeout(() => this.#hangUp(), IDLE_MS);
  }

  async #send(connection: PrinterConnection, bytes: Uint8Array): Promise<NetworkSlipOutcome> {
    if (!(await connection.write(bytes))) return PARTIAL;
    const paper_status = await connection.askForPaper(feedMs(bytes));
    if (paper_status !== null) return { outcome: 'printed', paper_status };
    // Nothing tells a printer where a slip ends: one that hangs up has broken off.
    return connection.isOpen ? { outcome: 'printed' } : PARTIAL;
  }

  #hangUp(): void {
    this.#connection?.end();
    this.#connection = null;
  }
}

import { connect, type Socket } from 'node:net';
import { inTime } from '../core/inTime.ts';

const CONNECT_MS = 5000;
const CHUNK = 1024;
/** A printer that feeds a long picture is silent for a while; one without paper stays so. */
const STUCK_MS = 15_000;
/** DLE EOT 4: is there paper? */
const PAPER_QUESTION = Uint8Array.of(16, 4, 4);
/** Many cheap printers never answer. */
const ANSWER_MS = 800;
/** After a second in which the server was busy, the answer still lies there unread. */
const UNREAD_MS = 50;
/** Four bits of every answer are fixed. Nothing else that a host says gets any further. */
const isPaperStatus = (byte: number) => (byte & 0x93) === 0x12;
/** A long slip still waits in the system's memory when its connection ends. */
const DRAIN_MS = 20_000;

/** An open connection to a network printer, which prints what it gets. */
export class PrinterConnection {
  readonly #socket: Socket;
  #answers = false;
  /** Questions without an answer yet: a slow printer answers each after its slip. */
  #owed = 0;
  #hear = (_status: number | null) => {};

  private constructor(socket: Socket) {
    this.#socket = socket;
    socket.on('close', () => this.#hear(null));
    socket.on('data', (data) => {
      for (const status of data.filter(isPaperStatus)) {
        this.#answers = true;
        this.#owed = Math.max(0, this.#owed - 1);
        if (this.#owed === 0) this.#hear(status);
      }
    });
  }

  /** Null when nobody answers there. The address is a number and a port: names aren't looked up. */
  static open(address: string): Promise<PrinterConnection | null> {
    const [host, port] = address.split(':');
    const socket = connect({ host, port: Number(port), noDelay: true });
    return new Promise((tell) => {
      const late = setTimeout(() => socket.destroy(), CONNECT_MS);
      socket.on('error', () => {});
      socket.once('close', () => tell(null));
      socket.once('connect', () => {
        clearTimeout(late);
        tell(new PrinterConnection(socket));
      });
    });
  }

  get isOpen(): boolean {
    return this.#socket.writable;
  }

  /** Whether all of it was taken. */
  async write(bytes: Uint8Array): Promise<boolean> {
    for (let at = 0; at < bytes.length; at += CHUNK) {
      if (!(await this.#push(bytes.subarray(at, at + CHUNK)))) return false;
    }
    return true;
  }

  /**
   * What the printer says of its paper, or null when it says nothing. One that answers may still be feeding what it took:
   * only after that it takes more.
   */
  async askForPaper(feedMs: number): Promise<number | null> {
    const answer = new Promise<number | null>((tell) => {
      this.#hear = tell;
    });
    this.#owed += 1;
    if (!(await this.#push(PAPER_QUESTION))) return null;
    const status = await inTime(answer, ANSWER_MS, () =>
      inTime(answer, this.#answers ? feedMs : UNREAD_MS, () => null),
    );
    if (status === null) {
      // Without power it doesn't hang up: whoever has answered, and is silent now, is gone.
      if (this.#answers) this.end();
      this.#owed = 0;
    }
    return status;
  }

  /** Says that no more comes. Cut off at once, some printers would lose the rest of a slip. */
  end(): void {
    this.#socket.end();
    setTimeout(() => this.#socket.destroy(), DRAIN_MS).unref();
  }

  #push(bytes: Uint8Array): Promise<boolean> {
    return new Promise((tell) => {
      const stuck = setTimeout(() => this.#socket.destroy(), STUCK_MS);
      this.#socket.write(bytes, (error) => {
        clearTimeout(stuck);
        tell(!error);
      });
    });
  }
}

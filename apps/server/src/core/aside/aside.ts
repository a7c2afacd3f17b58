import type { ChildProcess } from 'node:child_process';
import type { CapabilityKey } from '@meradin/domain/access/matrix';
import type { RefusalCode } from '@meradin/wire/refusalCodes';
import type { Caller } from '../caller.ts';
import { Refusal, type RefusalDetails } from '../refusal.ts';

/** Who asks, and what. */
export interface Asking {
  caller: Caller;
  now: string;
  params: unknown;
  query: unknown;
}

export interface Question extends Asking {
  /** Its method and path. */
  route: string;
}

/** What the reader says once it can be asked. */
export const READY = 'ready';

/** What the reader sends back. */
export type AsideAnswer =
  | { kind: 'read'; bytes: Uint8Array; asked: CapabilityKey[]; file?: FileHead }
  | { kind: 'refused'; status: number; code: RefusalCode; details: RefusalDetails }
  | { kind: 'failed'; error: unknown };

/** Of an answer that isn't JSON. */
export interface FileHead {
  type: string;
  headers: Record<string, string>;
}

type Read = Extract<AsideAnswer, { kind: 'read' }>;

interface Asked {
  /** Equal for equal questions. */
  key: string;
  question: Question;
  answer: Promise<Read>;
  /** How many still wait for it. */
  askers: number;
  settle(answer: AsideAnswer): void;
}

const MOST_WAITING = 20;
const PATIENCE_MS = 30_000;
const BUSY = { kind: 'refused', status: 503, code: 'reports_busy', details: {} } as const;

/**
 * Long reads, one after the other, in a process of their own: no till waits for a report, and one that takes too long
 * can be ended, which in a thread would end the server. Whoever can't be served hears that it is busy, and may ask again.
 */
export class Aside {
  private reader: ChildProcess | undefined;
  /** One that still loads is asked nothing: it would be ended for being slow, and never be ready on a busy machine. */
  private isReady = false;
  private running: Asked | undefined;
  private waiting: Asked[] = [];

  constructor(
    private readonly begin: () => ChildProcess,
    private readonly reportFault: (error: unknown, about: string) => void,
  ) {}

  /** Loads the reader, so that the first question doesn't wait for it. */
  start(): ChildProcess {
    const reader = this.begin();
    reader.on('message', (said: AsideAnswer | typeof READY) => {
      if (this.reader !== reader) return;
      if (said === READY) this.isReady = true;
      else this.finish(said);
      this.next();
    });
    reader.on('error', (error) => {
      this.reportFault(error, 'the reader of reports');
      // One that never began doesn't end either.
      if (this.reader === reader && reader.pid === undefined) this.giveUp();
    });
    reader.on('exit', () => this.reader === reader && this.giveUp());
    this.reader = reader;
    this.isReady = false;
    return reader;
  }

  /** `onLeave` calls back when whoever asks has gone. */
  async ask(question: Question, onLeave: (gone: () => void) => void): Promise<Read> {
    const asked = this.enqueue(question);
    asked.askers += 1;
    onLeave(() => {
      asked.askers -= 1;
      if (asked.askers === 0 && this.waiting.includes(asked)) this.drop(asked);
    });
    return asked.answer;
  }

  async close(): Promise<void> {
    const { reader } = this;
    this.giveUp();
    if (!reader || reader.exitCode !== null || reader.signalCode !== null) return;
    await new Promise((resolve) => {
      reader.once('exit', resolve);
      reader.kill('SIGKILL');
    });
  }

  private enqueue(question: Question): Asked {
    const key = JSON.stringify({ ...question, now: null });
    // One that is being read may have begun before the sale that somebody looks for.
    const equal = this.waiting.find((asked) => asked.key === key);
    if (equal) return equal;
    if (this.waiting.length >= MOST_WAITING) throw failureOf(BUSY);
    const asked = waitFor(key, question);
    const patience = setTimeout(() => this.drop(asked), PATIENCE_MS);
    void asked.answer.catch(() => {}).finally(() => clearTimeout(patience));
    this.waiting.push(asked);
    this.next();
    return asked;
  }

  private next(): void {
    if (this.running || this.waiting.length === 0) return;
    const reader = this.reader ?? this.start();
    if (!this.isReady) return;
    this.running = this.waiting.shift()!;
    reader.send(this.running.question);
  }

  private finish(answer: AsideAnswer): void {
    const asked = this.running;
    this.running = undefined;
    asked?.settle(answer);
  }

  private drop(asked: Asked): void {
    this.waiting = this.waiting.filter((each) => each !== asked);
    asked.settle(BUSY);
    if (this.running !== asked) return;
    // Nothing else stops a query.
    this.reader?.kill('SIGKILL');
    this.reader = undefined;
    this.running = undefined;
    this.next();
  }

  /** The reader is gone, and whatever it was asked. */
  private giveUp(): void {
    const lost = [this.running, ...this.waiting];
    this.reader = undefined;
    this.running = undefined;
    this.waiting = [];
    for (const asked of lost) asked?.settle(BUSY);
  }
}

function waitFor(key: string, question: Question): Asked {
  let settle: Asked['settle'] = () => {};
  const answer = new Promise<Read>((resolve, reject) => {
    settle = (given) => (given.kind === 'read' ? resolve(given) : reject(failureOf(given)));
  });
  return { key, question, answer, askers: 0, settle };
}

const failureOf = (answer: Exclude<AsideAnswer, Read>): unknown =>
  answer.kind === 'failed' ? answer.error : new Refusal(answer.status, answer.code, answer.details);

import { customerWriter, type WriteToCustomer } from './customerWriter.ts';
import type { EventBus, StreamEvent } from './events.ts';
import type { Gateway } from './gateway.ts';
import { accounts, tenants, type UserRow } from './identity.ts';
import { type Message, type Sender, UNHURRIED_MS } from './sender.ts';
import type { Services } from './services.ts';
import type { Settings } from './settings.ts';
import type { Db } from './store/store.ts';
import type { RowOf } from './store/table.ts';

const EVERY_MS = 15_000;
const DAY_MS = 24 * 60 * 60_000;

export interface TimedCall {
  /** Of one business: a job runs for each. */
  db: Db;
  tenantId: string;
  now: string;
  settings: Settings;
  writeToCustomer: WriteToCustomer;
  /** What somebody of the business has proven, and which language they read. */
  accountOf(user: UserRow): RowOf<typeof accounts> | undefined;
  /** Who writes for the business. */
  sender: Sender;
  /**
   * Tells somebody of the business, once the writes are safe, by each of these ways. When none has brought it there,
   * `undo` takes back what was noted as told, as a job of its own.
   */
  send(messages: readonly Message[], undo: TimedJob['run']): void;
  /** Tells one outlet, or with null all of the business, once the writes are safe. */
  publish(outletId: string | null, event: StreamEvent): void;
  events: EventBus;
  /** Runs when the writes are safe. */
  afterCommit(work: () => void): void;
  gateway: Gateway | undefined;
  /**
   * A job can't wait for others. So it ends here, and `goOn` is a job of its own once they have answered, when much may
   * have changed. Without an answer nothing happens: the next run asks again.
   */
  askFirst<Answer>(answer: Promise<Answer>, goOn: (call: TimedCall, answer: Answer) => void): void;
}

/**
 * What falls due without anybody asking. It stands in `timedJobs.ts`, writes all or nothing, and has to bear being late:
 * the server may have been off for days.
 */
export interface TimedJob {
  name: string;
  /** Nobody waits for it. */
  isHourly?: true;
  run(call: TimedCall): void;
}

/** Looks every few seconds for what has fallen due, beginning with the server's start. */
export class Timer {
  private ticking: NodeJS.Timeout | undefined;
  private measuring: NodeJS.Timeout | undefined;
  private lastHour = '';
  private isOver = false;

  constructor(
    private readonly jobs: readonly TimedJob[],
    private readonly services: Services,
  ) {}

  start(): void {
    this.run();
    this.ticking = setInterval(() => this.run(), EVERY_MS);
    this.measuring = setInterval(() => this.services.store.measureTables(), DAY_MS);
  }

  stop(): void {
    this.isOver = true;
    clearInterval(this.ticking);
    clearInterval(this.measuring);
  }

  run(now = new Date().toISOString()): void {
    const hour = now.slice(0, 13);
    const due = this.jobs.filter(({ isHourly }) => !isHourly || hour !== this.lastHour);
    this.lastHour = hour;
    for (const tenantId of this.services.store.locate(tenants, {})) {
      for (const job of due) this.runFor(tenantId, job, now);
    }
  }

  /** A fault in one business must not hold up the others. */
  private runFor(tenantId: string, job: TimedJob, now: string): void {
    const { store, events, settings, senderOf, gatewayOf, reportFault } = this.services;
    const sender = senderOf(tenantId);
    const later: (() => void)[] = [];
    const afterCommit = (work: () => void) => void later.push(work);
    const publish: TimedCall['publish'] = (outletId, event) =>
      afterCommit(() => events.publish({ tenantId, outletId, event }));
    try {
      const db = store.business(tenantId);
      store.transaction(() =>
        job.run({
          db,
          tenantId,
          now,
          settings,
          publish,
          events,
          afterCommit,
          get gateway() {
            return gatewayOf(db);
          },
          askFirst: (answer, goOn) => {
            answer.then(
              (known) => {
                const next: TimedJob = { name: job.name, run: (later) => goOn(later, known) };
                if (!this.isOver) this.runFor(tenantId, next, new Date().toISOString());
              },
              () => {},
            );
          },
          writeToCustomer: customerWriter(this.services, tenantId, afterCommit),
          accountOf: ({ account_id }) => (account_id ? store.server.find(accounts, account_id) : undefined),
          sender,
          send: (messages, undo) =>
            afterCommit(async () => {
              const sent = await Promise.allSettled(
                messages.map((one) => sender.send({ ...one, timeoutMs: UNHURRIED_MS })),
              );
              if (sent.some(({ status }) => status === 'fulfilled')) return;
              this.runFor(tenantId, { name: job.name, run: undo }, now);
            }),
        }),
      );
      for (const work of later) work();
    } catch (error) {
      reportFault(error, `timer: ${job.name}`);
    }
  }
}

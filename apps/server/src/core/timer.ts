import { customerWriter, type WriteToCustomer } from './customerWriter.ts';
import type { StreamEvent } from './events.ts';
import { accounts, tenants, type UserRow } from './identity.ts';
import type { Message, Sender } from './sender.ts';
import type { Services } from './services.ts';
import type { Settings } from './settings.ts';
import type { Db } from './store/store.ts';
import type { RowOf } from './store/table.ts';

const EVERY_MS = 15_000;
const DAY_MS = 24 * 60 * 60_000;

export interface TimedCall {
  /** Of one business: a job runs for each. */
  db: Db;
  now: string;
  settings: Settings;
  writeToCustomer: WriteToCustomer;
  /** What somebody of the business has proven, and which language they read. */
  accountOf(user: UserRow): RowOf<typeof accounts> | undefined;
  whatsApp: Sender['whatsApp'];
  /** Brings a message to somebody of the business, once the writes are safe. */
  send(message: Message): void;
  /** Tells one outlet, or with null all of the business, once the writes are safe. */
  publish(outletId: string | null, event: StreamEvent): void;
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
    const { store, events, settings, sender, reportFault } = this.services;
    const later: (() => void)[] = [];
    const afterCommit = (work: () => void) => void later.push(work);
    const publish: TimedCall['publish'] = (outletId, event) =>
      afterCommit(() => events.publish({ tenantId, outletId, event }));
    try {
      store.transaction(() =>
        job.run({
          db: store.business(tenantId),
          now,
          settings,
          publish,
          writeToCustomer: customerWriter(this.services, tenantId, afterCommit),
          accountOf: ({ account_id }) => (account_id ? store.server.find(accounts, account_id) : undefined),
          whatsApp: sender.whatsApp,
          send: (message) => afterCommit(() => void sender.send(message).catch(() => undefined)),
        }),
      );
      for (const work of later) work();
    } catch (error) {
      reportFault(error, `timer: ${job.name}`);
    }
  }
}

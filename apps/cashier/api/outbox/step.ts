import type { EntryOf, OutboxEntry, OutboxEntryKind } from './entry';
import type { DrainOutcome } from './outcome';

/** What a step may see and edit of the pass it runs in. */
export interface PassContext {
  /** The queue of this pass in sending order; steps rewrite local ids in it, in place. */
  working: OutboxEntry[];
  /** Entries that this pass has set apart so far, not stored yet. */
  parked: readonly OutboxEntry[];
  /** The stored quarantine as it was when the pass began. */
  quarantine: readonly OutboxEntry[];
  isSettled: (clientEventId: string) => boolean;
}

/** Sends one entry and says what became of it. Never throws. */
export type DrainStep<K extends OutboxEntryKind> = (
  entry: EntryOf<K>,
  pass: PassContext,
) => Promise<DrainOutcome>;

export type DrainSteps = { [K in SentByDrain]: DrainStep<K> };

/** Entries with a picture have uploaders of their own, so that a slow upload never holds up a sale. */
export type SideUploadKind = 'receiptPhoto' | 'attendancePunch';
export type SentByDrain = Exclude<OutboxEntryKind, SideUploadKind>;

import { isPlaceholderId } from './ids/placeholders';
import type { DrainOutcome } from './outcome';
import type { EntryOf, OutboxEntry, OutboxEntryKind } from './queue/entry';

/** What a step may look at beside its own entry. It changes no list: what it has learnt stands in its outcome. */
export interface PassContext {
  /** Every other entry that still waits, in sending order. */
  queued: () => readonly OutboxEntry[];
  /** Everything that was refused for good and waits for a person. */
  refused: () => readonly OutboxEntry[];
}

/**
 * Sends one entry and says what became of it. Local ids in the entry are the server's already, where it has given
 * them. A step may let a failed request through: `failureOutcome` then decides by the common rule.
 */
export type DrainStep<K extends OutboxEntryKind> = (
  entry: EntryOf<K>,
  pass: PassContext,
) => Promise<DrainOutcome>;

/** Of the kinds that make something of their own of an answer. */
export type DrainSteps = { readonly [K in SentByDrain]?: DrainStep<K> };

/** Entries with a picture have uploaders of their own, so that a slow upload never holds up a sale. */
export type SideUploadKind = 'receiptPhoto' | 'attendancePunch';
export type SentByDrain = Exclude<OutboxEntryKind, SideUploadKind>;

export const acked: DrainOutcome = { outcome: 'acked' };

/**
 * Refuses an entry whose parent has no id of the server. While the parent is queued the entry doesn't get here,
 * so the parent was refused or taken back. `role` is what the record is to the entry: "parent tab", "customer" …
 */
export const notYetSynced = (role: string, id: string | null | undefined): DrainOutcome | null =>
  isPlaceholderId(id) ? { outcome: 'quarantine', error: `${role} ${id} not yet synced` } : null;

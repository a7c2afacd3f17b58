/*
 * Works out how far a record's photo has come from the outbox lists, the record's own flag and the
 * uploads noted on this till. The hook works it out again whenever the outbox or those uploads
 * report a change.
 */
import { useSyncExternalStore } from 'react';
import type { OutboxEntry } from '../../../api/outbox/queue/entry';
import { getLists, subscribe } from '../../../api/outbox/queue/lists';
import {
  subscribeReceiptPhotoUploaded,
  wasReceiptPhotoUploaded,
} from '../../../api/payment/uploadedReceiptPhotos';
import { allOf } from '../../../platform/allOf';

export type ReceiptPhotoState = 'none' | 'queued' | 'uploaded' | 'failed';

/** An expense or pay-out, as far as its photo is concerned. */
export interface Photographed {
  /**
   * Either id is enough for a match, but isPhotoOf never counts two missing ones as equal.
   */
  id?: string | undefined;
  clientEventId?: string | undefined;
  has_receipt_photo?: boolean | undefined;
}

/** Finds the photos of a record that this till still has to send. */
export const isPhotoOf =
  ({ id, clientEventId }: Photographed) =>
  (entry: OutboxEntry): entry is Extract<OutboxEntry, { kind: 'receiptPhoto' }> =>
    entry.kind === 'receiptPhoto' &&
    ((entry.target.id !== undefined && entry.target.id === id) ||
      (entry.target.clientEventId !== undefined && entry.target.clientEventId === clientEventId));

export function receiptPhotoState(record: Photographed): ReceiptPhotoState {
  const { queue, quarantine } = getLists();
  // Waiting comes first: a record with one photo uploaded and another in the queue reads 'queued'.
  if (queue.some(isPhotoOf(record))) return 'queued';
  if (record.has_receipt_photo || wasReceiptPhotoUploaded(record)) return 'uploaded';
  // Failed counts only when nothing waits and nothing has arrived.
  return quarantine.some(isPhotoOf(record)) ? 'failed' : 'none';
}

function subscribeBoth(listener: () => void) {
  const ends = [subscribe(listener), subscribeReceiptPhotoUploaded(listener)];
  return allOf(ends);
}

export function useReceiptPhotoState(record: Photographed): ReceiptPhotoState {
  // The snapshot is a plain string, so an unchanged state compares equal and causes no new render.
  return useSyncExternalStore(subscribeBoth, () => receiptPhotoState(record));
}

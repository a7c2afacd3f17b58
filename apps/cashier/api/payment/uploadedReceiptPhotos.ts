import { createChannel } from '../../platform/createChannel';
import type { EntryOf } from '../outbox/queue/entry';

export type ReceiptPhotoTarget = EntryOf<'receiptPhoto'>['target'];

/** Expenses and pay-outs whose photo has arrived, until the server's own lists say so. */
const uploaded = new Set<string>();
const news = createChannel('receipt photos');
export const subscribeReceiptPhotoUploaded = news.subscribe;

const namesOf = ({ id, clientEventId }: Omit<ReceiptPhotoTarget, 'kind'>) => [
  ...(id ? [`id:${id}`] : []),
  ...(clientEventId ? [`cev:${clientEventId}`] : []),
];

export function noteReceiptPhotoUploaded(target: Omit<ReceiptPhotoTarget, 'kind'>) {
  for (const name of namesOf(target)) uploaded.add(name);
  news.emit();
}

export const wasReceiptPhotoUploaded = (target: Omit<ReceiptPhotoTarget, 'kind'>): boolean =>
  namesOf(target).some((name) => uploaded.has(name));

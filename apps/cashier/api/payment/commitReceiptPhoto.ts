import { createChannel } from '../../platform/createChannel';
import { receiptPhotoFiles } from '../outbox/files/attachedFiles';
import { uploadReceiptPhotosNow } from '../outbox/files/receiptPhotos';
import { getLists } from '../outbox/queue/lists';
import { enqueue } from '../outbox/queue/queue';
import { newWrite } from '../write/newWrite';
import type { ReceiptPhotoTarget } from './uploadedReceiptPhotos';

/** More would fill a small device, which then couldn't keep its sales. */
export const RECEIPT_PHOTO_QUEUE_CAP = 100;

const notKept = createChannel<'full' | 'failed'>('receipt photos that were not kept');
export const onReceiptPhotoNotQueued = notKept.subscribe;

/** Keeps a photo until the server has it and the record that it belongs to. Without it the record stands all the same. */
export async function commitReceiptPhoto(
  target: ReceiptPhotoTarget,
  picture: { uri: string; mimeType: string },
): Promise<boolean> {
  const { queue, quarantine } = getLists();
  const waiting = [...queue, ...quarantine].filter(({ kind }) => kind === 'receiptPhoto').length;
  if (waiting >= RECEIPT_PHOTO_QUEUE_CAP) {
    notKept.emit('full');
    return false;
  }
  try {
    const kept = await receiptPhotoFiles.keep(picture);
    await enqueue({ kind: 'receiptPhoto', ...newWrite(), ...kept, target });
  } catch (error) {
    console.warn('receipt photos: one was not kept', error);
    notKept.emit('failed');
    return false;
  }
  void uploadReceiptPhotosNow();
  return true;
}

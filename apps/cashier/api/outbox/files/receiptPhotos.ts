/*
 * Uploads receipt photos, each after the expense or pay-out it belongs to. A run first moves
 * photos between queue and quarantine to match their parents, then sends those that are due and
 * whose parent is in neither list. Each outcome is settled before the next photo, and a passing
 * failure ends the run. Since the lists can change during every upload, entry and parent are
 * looked up afresh for each photo.
 */
import { appendUpload } from '../../http/appendUpload';
import { apiSend } from '../../http/client';
import { errorMessage } from '../../http/errors';
import { markQuietRequest } from '../../http/quietRequests';
import { noteReceiptPhotoUploaded } from '../../payment/uploadedReceiptPhotos';
import { failureOutcome } from '../classify';
import { tenantHeaders } from '../drainRequest';
import type { DrainOutcome } from '../outcome';
import { isSendingHeld } from '../pass';
import type { EntryOf, OutboxEntry } from '../queue/entry';
import { isEntryHeld } from '../queue/guard';
import { editLists, type Lists, loadLists } from '../queue/lists';
import { byQueueOrder } from '../queue/queueOrder';
import { parked, withRequeued } from '../refused/quarantine';
import { acked } from '../step';
import { receiptPhotoFiles } from './attachedFiles';
import { createRunner, forgetBackoff, isDue, settleUpload, stillQueued } from './sideUpload';

type Photo = EntryOf<'receiptPhoto'>;

const SLOW_AFTER_S = 60;
const PARENT_PARKED = 'receipt_photo_parent_parked';

const isOwnPhoto = (entry: OutboxEntry): entry is Photo =>
  entry.kind === 'receiptPhoto' && !isEntryHeld(entry);

/** Sends the photos whose expense or pay-out the server has. */
export const uploadReceiptPhotosNow = createRunner('receipt photo', async () => {
  await sweepOnce();
  if (isSendingHeld()) return;
  followParents();
  for (const queued of loadLists().queue.filter(isOwnPhoto).sort(byQueueOrder)) {
    if (isSendingHeld()) return;
    const photo = stillQueued(queued);
    // The loop walks a copy made before the first upload, so each condition is checked against the
    // lists as they are now. A parent still in the queue makes the photo wait, since the server
    // couldn't place it yet.
    if (!photo || !isOwnPhoto(photo) || !isDue(photo) || parentOf(photo, loadLists()) !== 'none') continue;
    const outcome = await sendReceiptPhoto(photo);
    settleUpload(photo, outcome);
    if (outcome.outcome === 'acked') noteReceiptPhotoUploaded(photo.target);
    // The photos behind it stay untouched and keep their own retry times.
    if (outcome.outcome === 'transient') return;
  }
});

export async function resetReceiptPhotoBackoff(): Promise<void> {
  forgetBackoff('receiptPhoto');
  await uploadReceiptPhotosNow();
}

let isSwept = false;
async function sweepOnce() {
  if (isSwept) return;
  const { queue, quarantine } = loadLists();
  isSwept = true;
  await receiptPhotoFiles.sweep([...queue, ...quarantine]).catch(() => {});
}

/** Where the expense or pay-out stands that a photo belongs to; nowhere when the server has it. */
function parentOf({ target }: Photo, { queue, quarantine }: Lists): 'queued' | 'parked' | 'none' {
  // A target without a `clientEventId` matches no entry, and its photo can go at once.
  const isParent = ({ kind, clientEventId }: OutboxEntry) =>
    clientEventId === target.clientEventId && (kind === 'expense' || kind === 'tillMovement');
  // The queue is asked first, so a parent that stands in both lists counts as waiting, not as
  // refused.
  if (queue.some(isParent)) return 'queued';
  return quarantine.some(isParent) ? 'parked' : 'none';
}

/** A photo is set apart with its expense, and comes back with it. */
function followParents() {
  editLists((lists) => {
    // Only photos parked for their parent's sake return, known by the start of `lastError`. One
    // refused for its own reasons stays. The parent need not be queued again: it is enough that it
    // has left the quarantine.
    const returning = lists.quarantine.filter(
      (entry) =>
        isOwnPhoto(entry) &&
        entry.lastError?.startsWith(PARENT_PARKED) &&
        parentOf(entry, lists) !== 'parked',
    );
    return returning.length > 0 ? withRequeued(lists, returning).lists : lists;
  });
  // Runs on the lists that the first edit left. A photo that just came back can't leave again
  // here, as its parent isn't parked.
  editLists((lists) => {
    const leaving = lists.queue.filter((entry) => isOwnPhoto(entry) && parentOf(entry, lists) === 'parked');
    const error = `${PARENT_PARKED}: its pay-out or expense was not accepted`;
    return {
      queue: lists.queue.filter((entry) => !leaving.includes(entry)),
      quarantine: [...lists.quarantine, ...leaving.map((entry) => parked(entry, error))],
    };
  });
}

async function sendReceiptPhoto(photo: Photo): Promise<DrainOutcome> {
  let form: FormData;
  try {
    form = await formOf(photo);
  } catch (error) {
    // A picture that is gone never comes back.
    return { outcome: 'quarantine', error: errorMessage(error) };
  }
  // The timer aborts after 60,000 ms, while the client's own limit is 120,000 ms. The abort
  // therefore comes first, and the signal tells a slow upload from other failures.
  const limit = new AbortController();
  markQuietRequest(limit.signal);
  const timer = setTimeout(() => limit.abort(), SLOW_AFTER_S * 1000);
  try {
    await apiSend('POST', '/v1/pengeluaran/attachments/image', form, {
      headers: tenantHeaders(photo),
      signal: limit.signal,
      timeoutMs: SLOW_AFTER_S * 2000,
      fromOutbox: true,
    });
    return acked;
  } catch (error) {
    // A conflict settles the photo as sent, so a repeated upload doesn't end up among the refused.
    if (!limit.signal.aborted) return failureOutcome(error, { conflict: 'acked' });
    return {
      outcome: 'transient',
      error: `receipt_photo_upload_slow: no answer in ${SLOW_AFTER_S} s`,
    };
  } finally {
    // Without this the timer would still abort the signal after the upload has ended.
    clearTimeout(timer);
  }
}

async function formOf({ target, clientEventId, fileUri, mimeType }: Photo): Promise<FormData> {
  const part = await receiptPhotoFiles.part({ fileUri, mimeType });
  const form = new FormData();
  // The server's id is used when the target has one. Otherwise an expense is named by its client
  // id, in the field `expense_client_event_id`.
  if (target.id) form.append(`${target.kind}_id`, target.id);
  else form.append(`${target.kind}_client_event_id`, target.clientEventId ?? '');
  // The entry's own id stays the same on every try, so a repeat after a lost answer can be
  // recognised.
  form.append('client_upload_id', clientEventId);
  appendUpload(form, 'file', part);
  return form;
}

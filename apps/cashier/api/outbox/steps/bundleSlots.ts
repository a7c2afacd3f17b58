import { failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import type { DrainOutcome } from '../outcome';
import type { EntryOf } from '../queue/entry';
import { type DrainStep, notYetSynced } from '../step';
import { deleteRecord } from './deleteRecord';
import { knownIsDone, settled } from './settled';

type Written = EntryOf<
  'createBundleSlot' | 'patchBundleSlot' | 'createBundleSlotOption' | 'patchBundleSlotOption'
>;

const bodyOf = ({ body, clientEventId, authoredOffline }: Written) => ({
  ...body,
  client_event_id: clientEventId,
  actor_authenticated_offline: authoredOffline === true,
});
const slotUrl = (slotId: string) => `/v1/bundle-slots/${encodeURIComponent(slotId)}`;
const optionUrl = (optionId: string) => `/v1/bundle-slot-options/${encodeURIComponent(optionId)}`;

async function create(entry: Written, path: string, localId: string): Promise<DrainOutcome> {
  try {
    const { id } = await sendEntry<{ id: string }>(entry, 'POST', path, bodyOf(entry));
    return { outcome: 'acked', otherIds: { [localId]: id } };
  } catch (error) {
    return failureOutcome(error, knownIsDone);
  }
}

export const drainCreateBundleSlot: DrainStep<'createBundleSlot'> = (entry) =>
  create(entry, `/v1/items/${encodeURIComponent(entry.itemId)}/bundle-slots`, entry.localSlotId);

export const drainPatchBundleSlot: DrainStep<'patchBundleSlot'> = async (entry) =>
  notYetSynced('parent slot', entry.slotId) ??
  settled(sendEntry(entry, 'PATCH', slotUrl(entry.slotId), bodyOf(entry)), knownIsDone);

export const drainDeleteBundleSlot: DrainStep<'deleteBundleSlot'> = async (entry) =>
  notYetSynced('parent slot', entry.slotId) ?? deleteRecord(entry, slotUrl(entry.slotId));

export const drainCreateBundleSlotOption: DrainStep<'createBundleSlotOption'> = async (entry) =>
  notYetSynced('parent slot', entry.slotId) ??
  create(entry, `${slotUrl(entry.slotId)}/options`, entry.localOptionId);

export const drainPatchBundleSlotOption: DrainStep<'patchBundleSlotOption'> = async (entry) =>
  notYetSynced('parent option', entry.optionId) ??
  settled(sendEntry(entry, 'PATCH', optionUrl(entry.optionId), bodyOf(entry)), knownIsDone);

export const drainDeleteBundleSlotOption: DrainStep<'deleteBundleSlotOption'> = async (entry) =>
  notYetSynced('parent option', entry.optionId) ?? deleteRecord(entry, optionUrl(entry.optionId));

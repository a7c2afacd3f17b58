import { errorStatus, isNotFromApi } from '../../http/errors';
import { sendEntry } from '../drainRequest';
import type { DrainOutcome } from '../outcome';
import type { EntryOf } from '../queue/entry';
import { acked, type DrainSteps } from '../step';
import { failureOf } from './settled';

async function create(
  entry: EntryOf<'createBundleSlot' | 'createBundleSlotOption'>,
  localId: string,
): Promise<DrainOutcome> {
  try {
    const { id } = await sendEntry<{ id: string }>(entry);
    return { outcome: 'acked', otherIds: { [localId]: id } };
  } catch (error) {
    return failureOf(entry, error);
  }
}

/** Somebody else may have deleted it meanwhile. */
async function remove(
  entry: EntryOf<'deleteAvailabilityPeriod' | 'deleteBundleSlot' | 'deleteBundleSlotOption'>,
): Promise<DrainOutcome> {
  try {
    await sendEntry(entry);
    return acked;
  } catch (error) {
    const isGone = errorStatus(error) === 404 && !isNotFromApi(error);
    return isGone ? acked : failureOf(entry, error);
  }
}

export const catalogSteps: DrainSteps = {
  createBundleSlot: (entry) => create(entry, entry.localSlotId),
  createBundleSlotOption: (entry) => create(entry, entry.localOptionId),
  deleteBundleSlot: remove,
  deleteBundleSlotOption: remove,
  deleteAvailabilityPeriod: remove,
};

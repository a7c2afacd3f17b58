import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import type { ItemChange } from '@meradin/wire/catalog/itemWrites';
import { uploadItemImage } from '../../api/catalog/itemPhotos';
import { createItem, fetchItemById, patchItem } from '../../api/catalog/itemWrites';
import { thumbOf } from '../../kit/media/thumbOf';
import { itemWritten } from '../visibilitySignal';
import {
  adoptServerRow,
  editorVertical,
  forgetStale,
  getEditing,
  noteSent,
  openTab,
  setPhoto,
  settleCreated,
  settleSaved,
  showCreated,
} from './editorStore';
import { draftToCreateBody, draftToPatchBody } from './itemBodies';

export type UnitAnswers = Pick<ItemChange, 'stock_recount' | 'ends_prices'>;

/**
 * Sends what was changed. What has arrived before something fails isn't sent a second time. `answers` are for an item
 * that is sold by another unit from now on: its stock in that unit, and that other prices may end.
 */
export async function saveItem(answers: UnitAnswers = {}): Promise<void> {
  const asked = getEditing();
  if (!asked) return;
  forgetStale();
  const isStillOpen = () => getEditing()?.eventId === asked.eventId;
  try {
    if (asked.item) {
      // Since the list was refreshed a colleague may have changed the same item.
      adoptServerRow(await fetchItemById(asked.item.id));
    } else {
      const about = { client_event_id: asked.eventId, copy_of: asked.copyOf?.id };
      noteSent(asked.draft.name['id-ID'] ?? '');
      const item = await createItem({ ...draftToCreateBody(asked.draft), ...about });
      if (isStillOpen()) settleCreated(item);
    }
    if (isStillOpen()) await sendChanges(answers);
    if (isStillOpen()) await sendPhoto(isStillOpen);
    if (!isStillOpen() || asked.item) return;
    // A package can't be sold before something is in it.
    if (isBundle(asked.draft)) openTab('bundle');
    else showCreated();
  } finally {
    itemWritten();
  }
}

/** Also right after an item was made: its answer may have been that to an earlier try, with other fields. */
async function sendChanges(answers: UnitAnswers): Promise<void> {
  const { item, draft } = getEditing() ?? {};
  if (!item || !draft) return;
  const change = draftToPatchBody(draft, item, editorVertical());
  const isChanged = Object.keys(change).length > 0;
  settleSaved(isChanged ? await patchItem(item.id, { ...change, ...answers }) : item, draft);
}

async function sendPhoto(isStillOpen: () => boolean): Promise<void> {
  const { item, photo } = getEditing() ?? {};
  if (!item || !photo) return;
  await uploadItemImage(item.id, photo, await thumbOf(photo));
  if (!isStillOpen()) return;
  // Another one may have been chosen meanwhile.
  if (getEditing()?.photo === photo) setPhoto(undefined);
  adoptServerRow(await fetchItemById(item.id));
}

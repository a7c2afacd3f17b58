import type {
  BundleSlot,
  BundleSlotOption,
  ChangeBundleSlot,
  ChangeBundleSlotOption,
  NewBundleSlot,
  NewBundleSlotOption,
} from '@meradin/wire/catalog/bundleSlots';
import { errorStatus } from '../http/errors';
import { resolveOrderId } from '../outbox/ids/serverIds';
import type { EntryOf, OutboxEntry } from '../outbox/queue/entry';
import { newClientEventId } from '../write/clientEventId';
import { newWrite } from '../write/newWrite';
import { isHeldBack, raceOrEnqueue } from '../write/raceOrEnqueue';
import { sendWrite } from '../write/sendWrite';

/*
 * What comes with packages. Each write goes out at once, or waits in the queue while there is no connection. Whoever
 * adds something keeps one event id until it is done, so that a lost answer makes no second one.
 */

const PATIENCE_MS = 3_000;

type SlotEntry = EntryOf<
  | 'createBundleSlot'
  | 'patchBundleSlot'
  | 'deleteBundleSlot'
  | 'createBundleSlotOption'
  | 'patchBundleSlotOption'
  | 'deleteBundleSlotOption'
>;
/** Whether it still has to reach the server. */
export type SlotWrite = Promise<{ queued: boolean }>;

async function write(entry: SlotEntry): SlotWrite {
  return { queued: isHeldBack(await raceOrEnqueue(entry, () => sendWrite(entry), PATIENCE_MS)) };
}

async function remove(entry: EntryOf<'deleteBundleSlot' | 'deleteBundleSlotOption'>): SlotWrite {
  const send = () =>
    sendWrite(entry).catch((error: unknown) => {
      // What somebody else has removed before is gone, as wanted.
      if (errorStatus(error) !== 404) throw error;
    });
  return { queued: isHeldBack(await raceOrEnqueue(entry, send, PATIENCE_MS)) };
}

export const createBundleSlotOfflineAware = (
  itemId: string,
  body: NewBundleSlot,
  eventId: string,
): SlotWrite =>
  write({
    ...newWrite(eventId),
    kind: 'createBundleSlot',
    itemId,
    localSlotId: `bslot-local-${eventId}`,
    body,
  });

export const patchBundleSlotOfflineAware = (slotId: string, body: ChangeBundleSlot): SlotWrite =>
  write({ ...newWrite(), kind: 'patchBundleSlot', slotId, body });

export const deleteBundleSlotOfflineAware = (slotId: string): SlotWrite =>
  remove({ ...newWrite(), kind: 'deleteBundleSlot', slotId });

export const createBundleSlotOptionOfflineAware = (
  slotId: string,
  body: NewBundleSlotOption,
  eventId = newClientEventId(),
): SlotWrite =>
  write({
    ...newWrite(eventId),
    kind: 'createBundleSlotOption',
    slotId,
    localOptionId: `bopt-local-${eventId}`,
    body,
  });

export const patchBundleSlotOptionOfflineAware = (
  optionId: string,
  body: ChangeBundleSlotOption,
): SlotWrite => write({ ...newWrite(), kind: 'patchBundleSlotOption', optionId, body });

export const deleteBundleSlotOptionOfflineAware = (optionId: string): SlotWrite =>
  remove({ ...newWrite(), kind: 'deleteBundleSlotOption', optionId });

export const changesSlots = ({ kind }: OutboxEntry): boolean => kind.includes('BundleSlot');

/** Also when it was named before the server gave it an id. */
export const findSlot = (slots: readonly BundleSlot[], id: string | undefined): BundleSlot | undefined =>
  slots.find((slot) => slot.id === id || slot.id === resolveOrderId(id ?? ''));

/** What the server says of a package's choices, with what this till has changed and still has to send. */
export function slotsWithWrites(
  itemId: string,
  slots: readonly BundleSlot[],
  queue: readonly OutboxEntry[],
): readonly BundleSlot[] {
  return queue.reduce((now, entry) => withWrite(itemId, now, entry as SlotEntry), slots);
}

function withWrite(itemId: string, slots: readonly BundleSlot[], entry: SlotEntry): readonly BundleSlot[] {
  const isIt = (wanted: string) => {
    const id = resolveOrderId(wanted);
    return (one: { id: string }) => one.id === id || one.id === wanted;
  };
  const last = (list: readonly { display_order: number }[]) => (list.at(-1)?.display_order ?? -1) + 1;
  const inOptions = (change: (options: BundleSlotOption[]) => BundleSlotOption[]) =>
    slots.map((slot) => ({ ...slot, options: change(slot.options) }));
  switch (entry.kind) {
    case 'createBundleSlot': {
      const { localSlotId, body } = entry;
      if (entry.itemId !== itemId || slots.some(isIt(localSlotId))) return slots;
      const made = {
        id: localSlotId,
        options: [],
        display_order: last(slots),
        ...body,
      } as unknown as BundleSlot;
      // The server may have it already, and only its answer got lost. It keeps the local id until that comes.
      const twin = slots.find((slot) => slot.options.length === 0 && slot.name === made.name);
      return [...slots.filter((slot) => slot !== twin), made];
    }
    case 'patchBundleSlot':
      return slots
        .map((slot) => (isIt(entry.slotId)(slot) ? { ...slot, ...entry.body } : slot))
        .sort((a, b) => a.display_order - b.display_order);
    case 'deleteBundleSlot':
      return slots.filter((slot) => !isIt(entry.slotId)(slot));
    case 'createBundleSlotOption':
      return slots.map((slot) => {
        const { localOptionId, body } = entry;
        const isThere = slot.options.some(
          (option) => isIt(localOptionId)(option) || option.item_variant_id === body['item_variant_id'],
        );
        if (!isIt(entry.slotId)(slot) || isThere) return slot;
        const made = { id: localOptionId, display_order: last(slot.options), ...body };
        const options = [...slot.options, made as unknown as BundleSlotOption];
        return { ...slot, options: options.sort((a, b) => a.display_order - b.display_order) };
      });
    case 'patchBundleSlotOption':
      return inOptions((options) =>
        options.map((option) => (isIt(entry.optionId)(option) ? { ...option, ...entry.body } : option)),
      );
    case 'deleteBundleSlotOption':
      return inOptions((options) => options.filter((option) => !isIt(entry.optionId)(option)));
    default:
      return slots;
  }
}

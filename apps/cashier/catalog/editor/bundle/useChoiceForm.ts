/*
 * Keeps a half-typed choice and half-ticked options under two names in the editor's store, where
 * they outlast a change of tab and count as unsaved until close sets them to undefined.
 */
import type { BundleSlot } from '@meradin/wire/catalog/bundleSlots';
import { newClientEventId } from '../../../api/write/clientEventId';
import { useTyped } from '../editorStore';

/** A choice as it is typed. */
export interface ChoiceForm {
  /** Missing for one that is yet to be made. */
  slotId?: string;
  name: string;
  minPick: number;
  maxPick: number;
  eventId: string;
}

export function useChoiceForm() {
  const [form, setForm] = useTyped<ChoiceForm>('bundleChoice');
  const open = (slot?: BundleSlot) =>
    setForm({
      ...(slot && { slotId: slot.id }),
      name: slot?.name ?? '',
      minPick: slot?.min_pick ?? 1,
      maxPick: slot?.max_pick ?? 1,
      eventId: newClientEventId(),
    });
  // Merges into the form of this render, so a second call in the same handler would undo the
  // first: fields that move together, such as minPick and maxPick, go in one call. Without an open
  // form it does nothing.
  const change = (part: Partial<ChoiceForm>) => form && setForm({ ...form, ...part });
  return { form, open, change, close: () => setForm(undefined) };
}

/** Items that are being ticked for a choice. */
export interface OptionsForm {
  slotId: string;
  /** Sizes. */
  picked: readonly string[];
  upcharge: string;
  eventId: string;
}

export function useOptionsForm() {
  const [form, setForm] = useTyped<OptionsForm>('bundleOptions');
  const open = (slotId: string) => setForm({ slotId, picked: [], upcharge: '', eventId: newClientEventId() });
  const change = (part: Partial<OptionsForm>) => form && setForm({ ...form, ...part });
  return { form, open, change, close: () => setForm(undefined) };
}

import { newClientEventId } from '../../../api/write/clientEventId';
import { useTyped } from '../editorStore';
import type { SizeRow } from './sizeRows';

/** Sizes that are being added. It outlives its sheet: a tablet turns or locks. */
export interface SizesForm {
  rows: readonly SizeRow[];
  /** How many are left of what was sold until now, where that stays beside them. */
  keptText?: string;
  eventId: string;
  isOpen: boolean;
  /** Sent, and no answer came: they may exist, so only the very same may be sent again. */
  isUnanswered?: boolean;
}

export function useSizesForm() {
  const [form, setForm] = useTyped<SizesForm>('sizes');
  const open = () =>
    setForm(form ? { ...form, isOpen: true } : { rows: [], eventId: newClientEventId(), isOpen: true });
  const close = () => setForm(form?.rows.length ? { ...form, isOpen: false } : undefined);
  return { form, setForm, open, close };
}

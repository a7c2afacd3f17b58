import { clampText } from '../../i18n/textLimits';
import { changeDraft, getEditing } from './editorStore';

/** The name has the focus in a new item, so that a scanner types there first. */
export function takeOutOfName(code: string): boolean {
  const name = getEditing()?.draft.name;
  const typed = name?.['id-ID'] ?? '';
  if (!typed.endsWith(code)) return false;
  changeDraft({ name: { ...name, 'id-ID': typed.slice(0, -code.length) } });
  return true;
}

/** A code that nothing is sold under belongs to the goods that are being entered, if they have none. */
export function takeAsBarcode(code: string): boolean {
  const now = getEditing();
  if (!now || now.draft.barcode || (now.item?.variants?.length ?? 0) > 1) return false;
  changeDraft({ barcode: clampText(code, 'barcode') });
  return true;
}

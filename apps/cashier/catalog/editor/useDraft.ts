import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { nameKey } from '@meradin/domain/catalog/nameKey';
import { useLocale } from '../../i18n/I18nProvider';
import { useEditing } from './editorStore';

/** For everything inside the editor, which is only drawn while an item is open. */
export function useOpenItem() {
  const editing = useEditing();
  if (!editing) throw new Error('useOpenItem: no item is being edited');
  return editing;
}

export const useDraft = () => useOpenItem().draft;

/** What the item is called on this screen. */
export function useShownName(): string {
  const { name } = useDraft();
  return pickLocalized(name, useLocale(), '');
}

/** Its names in other languages still say what it was: they stand beside the new one, to be changed with it. */
export function useIsRenamed(): boolean {
  const { item, draft, base } = useOpenItem();
  const { 'id-ID': before, ...others } = base.name;
  const isTranslated = Object.values(others).some((name) => name !== '');
  return item !== undefined && isTranslated && nameKey(draft.name['id-ID']) !== nameKey(before);
}

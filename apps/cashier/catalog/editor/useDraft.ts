import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { useCurrentLang } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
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
  return pickLocalized(name, langToLocale(useCurrentLang()), '');
}

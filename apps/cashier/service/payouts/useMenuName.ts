import { pickName } from '@meradin/domain/catalog/localizedName';
import { useMemo } from 'react';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale } from '../../i18n/I18nProvider';

/** What somebody has earned is kept by the Indonesian name of their work: the menu knows the one of the screen. */
export function useMenuName(): (name: string) => string {
  const locale = useLocale();
  const { itemsById } = useCatalog();
  return useMemo(() => {
    const names = new Map([...itemsById.values()].map((item) => [pickName(item, 'id-ID'), item]));
    return (name) => {
      const item = names.get(name);
      return item ? pickName(item, locale) : name;
    };
  }, [itemsById, locale]);
}

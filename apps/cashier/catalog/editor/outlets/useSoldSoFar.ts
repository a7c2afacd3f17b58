import { isSoldAtOutlet } from '@meradin/domain/catalog/offered';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { useOutlets } from '../../../api/outlet/useTillOutlet';
import { useT } from '../../../i18n/I18nProvider';
import { useOutletsToRun } from '../../../session/useOwnOutlets';

/** Where a new item is sold so far; undefined unless others have to switch it on at theirs. */
export function useSoldSoFar(): (item: CatalogItem | null | undefined) => string | undefined {
  const t = useT();
  const own = useOutletsToRun();
  const outlets = useOutlets();
  return (item) => {
    if (!item) return undefined;
    const places = outlets.filter((outlet) => isSoldAtOutlet(item, outlet));
    const isLeftToOthers = outlets.some((outlet) => !own.includes(outlet) && !places.includes(outlet));
    if (!isLeftToOthers) return undefined;
    return t('catalogItemEditor.created.placesTpl', { outlets: places.map(({ name }) => name).join(', ') });
  };
}

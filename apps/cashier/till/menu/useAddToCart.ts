import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import { useCallback } from 'react';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { addItem } from '../../cart/addItem';
import { getCart } from '../../cart/cartStore';
import { needsTablePick } from '../../cart/orderTypes';
import { bundleChoices, whatIsShort } from '../../catalog/bundleChoices';
import { shortText } from '../../catalog/bundleTexts';
import type { CatalogProduct } from '../../catalog/catalogProduct';
import { getCatalog } from '../../catalog/useCatalog';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { openSheet } from '../sheets';
import { tileStockOf } from './tileStock';

/** What a tap on a tile does. It reads cart and catalog when it is called: the function itself never changes. */
export function useAddToCart(): (product: CatalogProduct) => void {
  const t = useT();
  const toast = useToast();
  return useCallback(
    function addToCart(product: CatalogProduct) {
      const { name } = product;
      const { itemsById, variantsOf, groupsOf } = getCatalog();
      const item = itemsById.get(product.id);
      const short = item && isBundle(item) && whatIsShort(bundleChoices(item, itemsById, 'id-ID'));
      if (short)
        toast.show(t('bundles.cantSellTpl', { name, why: shortText(t, short) }), {
          tone: 'warn',
          wrap: true,
        });
      else if (tileStockOf(product).off) toast.show(t('till.soldOutTpl', { name }), { tone: 'warn' });
      else if (!item) toast.show(t('till.goneTpl', { name }), { tone: 'warn' });
      else if (needsTablePick(getTillOutlet(), getCart()))
        openSheet({ kind: 'place', goOn: () => addToCart(product) });
      else if (isBundle(item)) openSheet({ kind: 'bundle', item, name });
      else if (item.kind === 'weight') openSheet({ kind: 'weight', item, name });
      else if (groupsOf(item.id).some(({ modifiers }) => modifiers.length > 0))
        openSheet({ kind: 'item', item, name });
      else if (variantsOf(item.id).length > 1) openSheet({ kind: 'size', item, name });
      else addItem(item, {});
    },
    [t, toast],
  );
}

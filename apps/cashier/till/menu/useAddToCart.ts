/*
 * Decides what one tap on a tile leads to and does exactly one thing: a warning toast, a sheet, or
 * a line added straight away. The refusals come first, then the table pick, then the choices for
 * the item. When a table is needed, the sheet gets a goOn that runs the whole function again, so
 * stock and catalog are checked anew after the pick.
 */
import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import { whatIsShort } from '@meradin/domain/catalog/whatIsShort';
import { useCallback } from 'react';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { addItem } from '../../cart/addItem';
import { getCart } from '../../cart/cartStore';
import { needsTablePick } from '../../cart/orderTypes';
import { bundleChoices } from '../../catalog/bundleChoices';
import { shortText } from '../../catalog/bundleTexts';
import type { CatalogProduct } from '../../catalog/catalogProduct';
import { getCatalog } from '../../catalog/useCatalog';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { openSheet } from '../sheets';
import { choiceSheet } from './choiceSheet';
import { tileStockOf } from './tileStock';

/** What a tap on a tile does. It reads cart and catalog when it is called: the function itself never changes. */
export function useAddToCart(): (product: CatalogProduct) => void {
  const t = useT();
  const toast = useToast();
  // The callback keeps its identity until t or toast changes.
  return useCallback(
    function addToCart(product: CatalogProduct) {
      const { name } = product;
      const { itemsById, categoryById } = getCatalog();
      // A tile of the last run may be of something that isn't sold at this hour.
      const item = categoryById.has(product.id) ? itemsById.get(product.id) : undefined;
      // False or undefined for anything but a bundle. It is tested before the tile's own stock, so
      // that a bundle's toast can say which part is short.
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
      else {
        // No sheet means that there is nothing to choose, so the item is added with empty options.
        const sheet = choiceSheet(item, name);
        if (sheet) openSheet(sheet);
        else void addItem(item, {});
      }
    },
    [t, toast],
  );
}

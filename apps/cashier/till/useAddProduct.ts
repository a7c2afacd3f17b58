import { useCallback } from 'react';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { secureUuidV4 } from '../platform/random';
import { addLine } from './cart';
import { changeCart } from './cartStore';
import type { MenuProduct } from './menu';
import { tileStockOf } from './tileStock';

/** What a tap on a tile does. It reads the cart when it is called: the function itself never changes. */
export function useAddProduct(): (product: MenuProduct) => void {
  const t = useT();
  const toast = useToast();
  return useCallback(
    (product) => {
      if (tileStockOf(product) === 'out') {
        toast.show(t('till.soldOutTpl', { name: product.name }), { tone: 'warn' });
        return;
      }
      const line = { itemId: product.id, name: product.name, qty: 1, price: product.price };
      changeCart((cart) => addLine(cart, line, secureUuidV4()).cart);
    },
    [t, toast],
  );
}

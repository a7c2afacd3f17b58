/*
 * Moves a cart line to another day, or back to being taken now, through a shared day sheet. Either
 * choice closes the sheet first and changes the cart after that. Nothing is drawn once the line
 * has left the cart.
 */
import { orderAhead, takeNow } from '../../cart/addItem';
import { getCart, useCart } from '../../cart/cartStore';
import { goingHome } from '../../cart/visitParts';
import { getCatalog } from '../../catalog/useCatalog';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { DaySheet } from '../../preorder/cart/DaySheet';
import { closeSheet } from '../sheets';

/** A line goes home on another day, or now after all. */
export function LineDaySheet({ lineId }: { lineId: string }) {
  const t = useT();
  const toast = useToast();
  const line = useCart(({ order }) => order.find(({ id }) => id === lineId));
  if (!line) return null;
  // Closes before acting, so a sheet that the action might open isn't closed in place of this one.
  const then = (act: () => void) => {
    closeSheet();
    act();
  };
  return (
    <DaySheet
      title={line.name}
      item={getCatalog().knownItemsById.get(line.itemId ?? '')}
      mark={line.preorderMark}
      onSave={(mark) =>
        then(() => {
          // Has to run before the cart is read below, because the warning depends on the order as
          // this leaves it.
          orderAhead(lineId, mark);
          // The fee leaves the total, and the address its place.
          const { orderType, order } = getCart();
          // Warns only for a delivery in which `goingHome` finds nothing any more.
          if (orderType === 'delivery' && goingHome(order).length === 0)
            toast.show(t('preorderVisit.fetched'), { tone: 'warn', wrap: true });
        })
      }
      onTakeNow={line.preorderMark && (() => then(() => takeNow(line)))}
      onClose={closeSheet}
    />
  );
}

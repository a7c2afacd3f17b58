import { orderAhead, takeNow } from '../../cart/addItem';
import { useCart } from '../../cart/cartStore';
import { getCatalog } from '../../catalog/useCatalog';
import { DaySheet } from '../../preorder/cart/DaySheet';
import { closeSheet } from '../sheets';

/** A line goes home on another day, or now after all. */
export function LineDaySheet({ lineId }: { lineId: string }) {
  const line = useCart(({ order }) => order.find(({ id }) => id === lineId));
  if (!line) return null;
  const then = (act: () => void) => {
    closeSheet();
    act();
  };
  return (
    <DaySheet
      title={line.name}
      item={getCatalog().knownItemsById.get(line.itemId ?? '')}
      mark={line.preorderMark}
      onSave={(mark) => then(() => orderAhead(lineId, mark))}
      onTakeNow={line.preorderMark && (() => then(() => takeNow(line)))}
      onClose={closeSheet}
    />
  );
}

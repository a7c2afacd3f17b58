import { isPaketComponent, isTimeLine, lineGross } from '@meradin/domain/bill/billLine';
import type { KitchenState } from '@meradin/wire/bills/bills';
import { findActiveTab } from '../../api/bills/tabsCache';
import { getLists } from '../../api/outbox/queue/lists';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { emptyCart } from '../../cart/cart';
import { dueOf, getTotals } from '../../cart/useTotals';
import { getCatalog } from '../../catalog/useCatalog';
import { bookNameOf } from '../../menuBook/bookName';
import type { GuestBill, GuestBillLine } from '../../menuBook/messages';
import type { CartLine } from '../../order/cartLine';
import { cartOfTab } from '../../submit/cartOfTab';
import type { TableRun } from '../run';

/** Guests needn't know who has begun with what. A dish that is held for later says nothing. */
const PROGRESS: Partial<Record<KitchenState, GuestBillLine['state']>> = {
  pending: 'inKitchen',
  preparing: 'inKitchen',
  ready: 'ready',
  served: 'served',
};

/** Undefined where no display tells the till how far the kitchen is. */
const progressOf = (line: CartLine): GuestBillLine['state'] =>
  getTillOutlet()?.uses_kds && !isTimeLine(line) ? PROGRESS[line.kitchenState ?? 'held'] : undefined;

/** What the guests see of their own bill, whoever has put it there. */
export function guestBill({ billId, rounds }: TableRun): GuestBill {
  const bill = billId && findActiveTab(billId);
  if (!bill) return { lines: [], total: null };
  const cart = { ...emptyCart, ...cartOfTab(bill, 'id-ID', getCatalog().knownItemsById) };
  const ordered = new Set(rounds.map(({ cid }) => cid));
  const { queue, quarantine } = getLists();
  const stateOf = (line: CartLine): GuestBillLine['state'] => {
    const isOfLine = ({ clientEventId }: { clientEventId: string }) => clientEventId === line.batchId;
    if (quarantine.some(isOfLine)) return 'refused';
    return queue.some(isOfLine) ? 'waiting' : progressOf(line);
  };
  return {
    lines: cart.order
      .filter((line) => !isPaketComponent(line))
      .map((line) => {
        const state = stateOf(line);
        return {
          lineId: line.id,
          name: nameOf(line),
          qty: line.qty,
          amount: lineGross(line),
          ...(ordered.has(line.batchId ?? '') && { byGuests: true }),
          ...(state && { state }),
        };
      }),
    total: dueOf(cart, getTotals(cart)),
    tableCode: bill.table_code,
  };
}

/** With the size, which is the same in all languages unless the catalog says otherwise. */
function nameOf({ name, itemId, variantLabel }: CartLine): GuestBillLine['name'] {
  const item = getCatalog().knownItemsById.get(itemId ?? '');
  if (!item) return { id: name, en: '', zh: '' };
  const { id, en, zh } = bookNameOf(item.name_localized, name);
  const sized = (text: string) => text && (variantLabel ? `${text} — ${variantLabel}` : text);
  return { id: sized(id), en: sized(en), zh: sized(zh) };
}

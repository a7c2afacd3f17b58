import { isPaketComponent, lineGross } from '@meradin/domain/bill/billLine';
import { findActiveTab } from '../../api/bills/tabsCache';
import { getLists } from '../../api/outbox/queue/lists';
import { emptyCart } from '../../cart/cart';
import { dueOf, getTotals } from '../../cart/useTotals';
import { getCatalog } from '../../catalog/useCatalog';
import { bookNameOf } from '../../menuBook/bookName';
import type { GuestBill, GuestBillLine } from '../../menuBook/messages';
import type { CartLine } from '../../order/cartLine';
import { cartOfTab } from '../../submit/cartOfTab';
import type { TableRun } from '../run';

/** What the guests see of their own bill, whoever has put it there. */
export function guestBill({ billId, rounds }: TableRun): GuestBill {
  const bill = billId && findActiveTab(billId);
  if (!bill) return { lines: [], total: null };
  const cart = { ...emptyCart, ...cartOfTab(bill, 'id-ID', getCatalog().itemsById) };
  const ordered = new Set(rounds.map(({ cid }) => cid));
  const { queue, quarantine } = getLists();
  const stateOf = (batchId: string | undefined) =>
    quarantine.some(({ clientEventId }) => clientEventId === batchId)
      ? ({ state: 'refused' } as const)
      : queue.some(({ clientEventId }) => clientEventId === batchId) && ({ state: 'waiting' } as const);
  return {
    lines: cart.order
      .filter((line) => !isPaketComponent(line))
      .map((line) => ({
        lineId: line.id,
        name: nameOf(line),
        qty: line.qty,
        amount: lineGross(line),
        ...(ordered.has(line.batchId ?? '') && { byGuests: true }),
        ...stateOf(line.batchId),
      })),
    total: dueOf(cart, getTotals(cart)),
    tableCode: bill.table_code,
  };
}

/** With the size, which is the same in all languages unless the catalog says otherwise. */
function nameOf({ name, itemId, variantLabel }: CartLine): GuestBillLine['name'] {
  const item = getCatalog().itemsById.get(itemId ?? '');
  if (!item) return { id: name, en: '', zh: '' };
  const { id, en, zh } = bookNameOf(item.name_localized, name);
  const sized = (text: string) => text && (variantLabel ? `${text} — ${variantLabel}` : text);
  return { id: sized(id), en: sized(en), zh: sized(zh) };
}

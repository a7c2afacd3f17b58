import { isPaketComponent, isTimeLine, lineGross } from '@meradin/domain/bill/billLine';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { KitchenState } from '@meradin/wire/bills/bills';
import { findActiveTab } from '../../api/bills/tabsCache';
import { getLists } from '../../api/outbox/queue/lists';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { emptyCart } from '../../cart/cart';
import { getTotals } from '../../cart/useTotals';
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
export function guestBill({ billId, rounds, table }: TableRun): GuestBill {
  const bill = billId && findActiveTab(billId);
  if (!bill) return { lines: [], total: null, tableCode: table.code };
  const cart = { ...emptyCart, ...cartOfTab(bill, 'id-ID', getCatalog().knownItemsById) };
  const ordered = new Set(rounds.map(({ cid }) => cid));
  const { queue, quarantine } = getLists();
  const stateOf = (line: CartLine): GuestBillLine['state'] => {
    const isOfLine = ({ clientEventId }: { clientEventId: string }) => clientEventId === line.batchId;
    if (quarantine.some(isOfLine)) return 'refused';
    return queue.some(isOfLine) ? 'waiting' : progressOf(line);
  };
  const { totalRounded: total } = getTotals(cart);
  // Such as a deposit for the table.
  const paid = Math.min(total, cart.paidToDate + cart.qrisArrived);
  const lines = cart.order
    .filter((line) => !isPaketComponent(line))
    .map((line): GuestBillLine => {
      const state = stateOf(line);
      return {
        lineId: line.id,
        itemId: line.itemId,
        variantId: line.itemVariantId,
        name: nameOf(line),
        qty: line.qty,
        amount: lineGross(line),
        ...(ordered.has(line.batchId ?? '') && { byGuests: true }),
        ...(state && { state }),
      };
    });
  // Whoever adds it up comes to the same sum.
  const between = total - addAmounts(lines.map(({ amount }) => amount));
  const charges = { lineId: 'charges', name: BETWEEN, qty: 1, amount: between };
  return {
    lines: between === 0 || lines.length === 0 ? lines : [...lines, charges],
    total,
    ...(paid > 0 && { paid }),
    tableCode: bill.table_code,
  };
}

const BETWEEN = {
  id: 'Layanan, pajak, dan potongan',
  en: 'Service, taxes and money off',
  zh: '服务费、税与优惠',
};

/** With the size, which is the same in all languages unless the catalog says otherwise. */
function nameOf({ name, itemId, variantLabel }: CartLine): GuestBillLine['name'] {
  const item = getCatalog().knownItemsById.get(itemId ?? '');
  if (!item) return { id: name, en: '', zh: '' };
  const { id, en, zh } = bookNameOf(item.name_localized, name);
  const sized = (text: string) => text && (variantLabel ? `${text} — ${variantLabel}` : text);
  return { id: sized(id), en: sized(en), zh: sized(zh) };
}

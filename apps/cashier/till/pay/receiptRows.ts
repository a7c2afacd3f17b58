import type { ReceiptRow } from '@meradin/domain/bill/receiptRows';
import { kartuStempelOn } from '@meradin/domain/outlet/serviceFeatures';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { clockNow } from '../../api/http/serverClock';
import { getLists } from '../../api/outbox/queue/lists';
import { peekPackages } from '../../api/packs/packages';
import { peekStampCard } from '../../api/packs/stampCards';
import type { Cart } from '../../cart/cart';
import { getCatalog } from '../../catalog/useCatalog';
import { courseRows } from '../../courses/courseReceipt';
import { namedForPaper } from '../../courses/feeLines';
import { planOfLine } from '../../membership/sale/memberLines';
import { memberReceiptRows } from '../../membership/sale/receiptRows';
import type { CartLine } from '../../order/cartLine';
import { lotsLeft, takenByQueue } from '../../packs/offers';
import { paketSaleRows, paketUseRows, stampRows } from '../../packs/receiptRows';
import type { PaidCart } from '../../submit/saleBody';

/**
 * Writes below each line what it gives its customer beyond today. The sale takes it along, so that every copy of the
 * receipt says what the first one did, whatever becomes of it.
 */
export function withReceiptRows({
  cart,
  totals,
  outlet,
}: Pick<PaidCart, 'cart' | 'totals' | 'outlet'>): Cart {
  const { knownItemsById: items } = getCatalog();
  const { order, customer } = cart;
  const today = businessToday(clockNow(), outletClock(outlet));
  const lots = lotsLeft(peekPackages(outlet.id)?.lots ?? [], customer?.id, takenByQueue(getLists().queue));

  const rowsOf = (line: CartLine): ReceiptRow[] => {
    const about = line.kelas?.label ? [{ text: line.kelas.label }] : [];
    if (line.paketUse) return [...about, ...paketUseRows(line, { order, items, lots })];
    if (about.length > 0) return about;
    if (line.kursus) return courseRows(line, { order, items, payer: customer });
    const plan = planOfLine(line, items);
    if (plan) return memberReceiptRows(line.member, { dayPass: plan.day_pass === true, today });
    const isTaxed = (totals.lineTaxById.get(line.id) ?? 0) > 0;
    return paketSaleRows(line, { items, today, isTaxed, owner: customer?.name });
  };
  const card = customer && kartuStempelOn(outlet) ? peekStampCard(customer.id) : null;
  const stamps = stampRows(cart, card);
  return {
    ...cart,
    order: order.map((line) => {
      const receiptRows = [...rowsOf(line), ...(stamps?.lineId === line.id ? stamps.rows : [])];
      const named = namedForPaper(line);
      return receiptRows.length > 0 ? { ...named, receiptRows } : named;
    }),
  };
}

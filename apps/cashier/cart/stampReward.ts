import { lineDiscountGross, lineGross } from '@meradin/domain/bill/billLine';
import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import { lineClassOf } from '@meradin/domain/service/lineClass';
import { inWholeCoins, stampRewardValue } from '@meradin/domain/shift/stampCard';
import type { Tender } from '@meradin/wire/bills/bills';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { StampCard } from '@meradin/wire/packs/stampCards';
import type { CartLine } from '../order/cartLine';
import type { Cart } from './cart';

const METHOD = 'stamp_card_reward';

const worthOf = (line: CartLine): number =>
  (lineGross(line) - lineDiscountGross(line)) / Math.max(1, line.qty);

/** The dearest service that the card pays for; null while nothing on the bill is one. */
export function rewardLineFor(
  { order }: Pick<Cart, 'order'>,
  { program }: StampCard,
  items: ReadonlyMap<string, CatalogItem>,
): CartLine | null {
  const { qualifying_item_ids: only } = program;
  const isService = ({ itemId = '', paketUse }: CartLine) => {
    const item = items.get(itemId);
    if (!item || paketUse || (only.length > 0 && !only.includes(itemId))) return false;
    // As the server judges it: sets too, and what customers do themselves, which is nobody's work.
    return lineClassOf({ kind: item.kind, revenue_class: item.revenue_class }) === 'service';
  };
  return order
    .filter((line) => isService(line) && worthOf(line) > 0)
    .reduce<CartLine | null>((best, line) => (best && worthOf(best) >= worthOf(line) ? best : line), null);
}

/** What one of a line costs with its part of what the whole order has off. */
export function paidForOne(
  { id, gross, quantity }: { id: string; gross: number; quantity: number },
  { lineNetById, lineDiscountById, lineTaxById }: CartTotals,
): number {
  const net = lineNetById.get(id) ?? 0;
  const isTaxWithin = net < gross;
  const tax = isTaxWithin ? (lineTaxById.get(id) ?? 0) : 0;
  return Math.floor((net - (lineDiscountById.get(id) ?? 0) + tax) / Math.max(1, quantity));
}

/** What the reward pays now: never more than its line costs by now, its cap, or what is due. */
export function stampRewardMinor(
  { order, stampReward }: Pick<Cart, 'order' | 'stampReward'>,
  due: number,
  totals: CartTotals,
): number {
  const line = order.find((each) => (each.localId ?? each.id) === stampReward?.lineLocalId);
  if (!stampReward || !line) return 0;
  const one = paidForOne({ id: line.id, gross: lineGross(line), quantity: line.qty }, totals);
  const worth = inWholeCoins(one, totals.roundingStep);
  return Math.min(Math.max(0, due), stampRewardValue(worth, stampReward.cap ?? 0));
}

/** The customer hands over what the card leaves to pay. */
export const withStampTender = (tenders: readonly Tender[], reward: number): readonly Tender[] =>
  reward > 0 ? [{ method: METHOD, amount: reward }, ...tenders.filter(({ amount }) => amount > 0)] : tenders;

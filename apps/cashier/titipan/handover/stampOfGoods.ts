/*
 * Tells the till what a stamp card pays of an order and how full it is afterwards. Both answers
 * rest on `earning`, so a line that brings no stamp is not paid by one either.
 */
import { inWholeCoins, stampRewardValue } from '@meradin/domain/shift/stampCard';
import { goodsTotals, type PricedGoods, priceOfLine } from '@meradin/domain/titipan/goodsTotals';
import type { StampCard } from '@meradin/wire/packs/stampCards';
import { paidForOne } from '../../cart/stampReward';
import type { Goods } from '../board/goods';

type Lines = Pick<Goods, 'lines'>;

/**
 * An empty list of items lets every service earn; goods do not, even when listed.
 */
const earning = ({ lines }: Lines, { program }: StampCard) => {
  const { qualifying_item_ids: only } = program;
  return lines.filter(
    ({ item_id: id, revenue_class }) =>
      revenue_class === 'service' && id !== '' && (only.length === 0 || only.includes(id)),
  );
};

/** What a full card pays of goods that are fetched: the dearest service, once. */
export function stampWorth(goods: PricedGoods & Lines, card: StampCard | null): number {
  if (!card?.status.ready) return 0;
  const totals = goodsTotals(goods);
  const prices = earning(goods, card).map((line) =>
    paidForOne({ id: line.id, gross: priceOfLine(line), quantity: Number(line.quantity) }, totals),
  );
  // The 0 keeps `Math.max` from giving -Infinity when no line earns. Rounding to coins comes
  // before the cap: 30,050 becomes 30,100 at a step of 100, and 70,000 is then held to a cap of
  // 50,000.
  const worth = inWholeCoins(Math.max(0, ...prices), goods.rounding_step);
  return stampRewardValue(worth, card.program.reward_cap_minor);
}

/** How full it is with this visit; null where the visit earns nothing. */
export const stampsAfter = (goods: Lines, card: StampCard | null, isUsed: boolean): number | null =>
  card && card.program.stamps_required > 0 && earning(goods, card).length > 0
    ? card.balance + (isUsed ? -card.program.stamps_required : 1)
    : null;

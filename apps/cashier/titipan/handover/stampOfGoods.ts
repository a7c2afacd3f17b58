import { inWholeCoins, stampRewardValue } from '@meradin/domain/shift/stampCard';
import type { StampCard } from '@meradin/wire/packs/stampCards';
import type { Goods } from '../board/goods';

type Work = Pick<Goods, 'lines' | 'rounding_step'>;

const earning = ({ lines }: Work, { program }: StampCard) => {
  const { qualifying_item_ids: only } = program;
  return lines.filter(
    ({ item_id: id, revenue_class }) =>
      revenue_class === 'service' && id !== '' && (only.length === 0 || only.includes(id)),
  );
};

/** What a full card pays of goods that are fetched: the dearest service, once. */
export function stampWorth(goods: Work, card: StampCard | null): number {
  if (!card?.status.ready) return 0;
  const prices = earning(goods, card).map(
    ({ price_minor, line_subtotal, off_minor = 0, quantity }) =>
      ((price_minor ?? line_subtotal) - off_minor) / Math.max(1, Number(quantity)),
  );
  const worth = inWholeCoins(Math.floor(Math.max(0, ...prices)), goods.rounding_step);
  return stampRewardValue(worth, card.program.reward_cap_minor);
}

/** How full it is with this visit; null where the visit earns nothing. */
export const stampsAfter = (goods: Work, card: StampCard | null, isUsed: boolean): number | null =>
  card && card.program.stamps_required > 0 && earning(goods, card).length > 0
    ? card.balance + (isUsed ? -card.program.stamps_required : 1)
    : null;

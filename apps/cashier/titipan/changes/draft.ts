import { filterRulesByItemFlags } from '@meradin/domain/bill/taxContext';
import { addAmounts } from '@meradin/domain/money/amounts';
import { leastGrams } from '@meradin/domain/money/leastGrams';
import { perKgLine } from '@meradin/domain/money/perKgLine';
import {
  type GoodsLine,
  type LineCharges,
  priceOfLine,
  sameShare,
  usualCharges,
} from '@meradin/domain/titipan/goodsTotals';
import { ratePerKg } from '@meradin/domain/titipan/ratePerKg';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { AskedWork } from '@meradin/wire/titipan/addedWork';
import type { EditTitipan, NewEstimate } from '@meradin/wire/titipan/titipan';
import type { TitipanLine } from '@meradin/wire/titipan/titipanRow';
import { newClientEventId } from '../../api/write/clientEventId';
import type { Goods } from '../board/goods';
import { type Added, type Pick as Offered, priceOfAdded, workOfAdded } from './picks';

/** What is about to change on an order. */
export interface Draft {
  added: readonly Added[];
  /** Ids of the lines that go. */
  removed: readonly string[];
  /** What each bag of a line weighs now. */
  bags: Readonly<Record<string, readonly number[]>>;
  /** What one piece of a line costs now. */
  prices: Readonly<Record<string, number>>;
}
export const NO_CHANGES: Draft = { added: [], removed: [], bags: {}, prices: {} };

type Lines = readonly TitipanLine[];
/** What the catalog says about a line, where it knows it. */
type ItemOf = (line: TitipanLine) => CatalogItem | undefined;

export const bagsOfLine = ({ bag_grams, measured_grams }: TitipanLine): readonly number[] =>
  bag_grams?.length ? bag_grams : [measured_grams ?? 0];

export const unitPriceOf = (line: TitipanLine): number =>
  Math.round(priceOfLine(line) / (Number(line.quantity) || 1));

/** Another bag of a wash that is there already joins it. */
export function withAdded(draft: Draft, added: Added, lines: Lines): Draft {
  const same =
    added.bags &&
    lines.find(
      ({ id, item_id, variant_id = added.variantId, measured_grams }) =>
        measured_grams &&
        item_id === added.itemId &&
        variant_id === added.variantId &&
        !draft.removed.includes(id),
    );
  if (!same) return { ...draft, added: [...draft.added, added] };
  const bags = [...(draft.bags[same.id] ?? bagsOfLine(same)), ...added.bags!];
  return withBags(draft, same, bags);
}

/** Back to what it was is no change. */
export function withBags(draft: Draft, line: TitipanLine, grams: readonly number[]): Draft {
  const { [line.id]: _, ...others } = draft.bags;
  const isSame = String(grams) === String(bagsOfLine(line));
  return { ...draft, bags: isSame ? others : { ...others, [line.id]: grams } };
}

export function withPrice(draft: Draft, line: TitipanLine, price: number): Draft {
  const { [line.id]: _, ...others } = draft.prices;
  return { ...draft, prices: price === unitPriceOf(line) ? others : { ...others, [line.id]: price } };
}

/** What a line costs then; of what is weighed, at the price that was agreed on for a kilogram. */
export function amountThen(line: TitipanLine, { bags, prices }: Draft, itemOf: ItemOf): number {
  const before = priceOfLine(line);
  const price = prices[line.id];
  if (price !== undefined) return price * (Number(line.quantity) || 1);
  const grams = bags[line.id];
  if (!grams) return before;
  const perKg = ratePerKg(before, line.charged_grams || line.measured_grams || 0);
  return perKgLine(perKg, addAmounts(grams), leastGrams(grams, itemOf(line))).lineMinor;
}

/** Whether something costs more than its customer is being asked for: their yes would be to another sum. */
export function outrunsEstimate({ lines, estimate }: Goods, { bags, prices, removed }: Draft): boolean {
  if (estimate?.state !== 'sent') return false;
  const asked = new Map(estimate.asked?.repriced?.map(({ line_id, price_minor }) => [line_id, price_minor]));
  return lines.some((line) => {
    if (removed.includes(line.id)) return false;
    const before = bagsOfLine(line);
    const same = bags[line.id]?.slice(0, before.length) ?? [];
    return (
      (prices[line.id] ?? 0) > (asked.get(line.id) ?? unitPriceOf(line)) ||
      addAmounts(same) > addAmounts(before)
    );
  });
}

/** The lines of the order as they will be, for its sums. */
export function linesThen(goods: Goods, draft: Draft, itemOf: ItemOf): GoodsLine[] {
  const stays = goods.lines.filter(({ id }) => !draft.removed.includes(id));
  return [
    ...stays.map((line): GoodsLine => {
      const price_minor = amountThen(line, draft, itemOf);
      return {
        ...line,
        price_minor,
        off_minor: sameShare(line.off_minor ?? 0, priceOfLine(line), price_minor),
      };
    }),
    ...draft.added.map((each): GoodsLine => {
      const price_minor = priceOfAdded(each);
      const charges = each.item && chargesOf(each.item, goods);
      return { id: each.id, price_minor, line_subtotal: price_minor, is_later: true, charges };
    }),
  ];
}

/** What the order's day charges on something of today's catalog. */
function chargesOf(item: CatalogItem, goods: Goods): LineCharges {
  const codes = { PPN: goods.ppn_bp, PB1: goods.pb1_bp, PPN_BM: goods.ppn_bm_bp };
  const rules = Object.entries(codes).flatMap(([tax_code, bp]) => (bp > 0 ? [{ tax_code, rate: bp }] : []));
  return {
    taxes: filterRulesByItemFlags(rules, item).map(({ tax_code }) => tax_code),
    held: item.tax_inclusive ?? usualCharges(goods).held,
    service: item.apply_service_charge ?? true,
  };
}

export const changesPrice = ({ added, removed, bags, prices }: Draft): boolean =>
  added.length + removed.length + Object.keys(bags).length + Object.keys(prices).length > 0;

/** How many bags have come along, or fewer than none. */
export function moreBags(lines: Lines, { added, removed, bags }: Draft): number {
  const change = (line: TitipanLine) =>
    removed.includes(line.id)
      ? 0
      : (bags[line.id]?.length ?? bagsOfLine(line).length) - bagsOfLine(line).length;
  return addAmounts([...lines.map(change), ...added.map((each) => each.bags?.length ?? 0)]);
}

const repricedOf = ({ prices, removed }: Draft) =>
  Object.entries(prices).flatMap(([line_id, price_minor]) =>
    removed.includes(line_id) ? [] : [{ line_id, price_minor }],
  );

export const editOf = (
  draft: Draft,
): Pick<EditTitipan, 'added' | 'removed_line_ids' | 'reweighed' | 'repriced'> => ({
  added: draft.added.map(workOfAdded),
  removed_line_ids: [...draft.removed],
  reweighed: Object.entries(draft.bags)
    .filter(([id]) => !draft.removed.includes(id))
    .map(([line_id, grams]) => ({ line_id, bag_grams: [...grams] })),
  repriced: repricedOf(draft),
});

/** What was asked for, to be put right. */
export function draftOf(
  { lines, replaces = [], repriced = [] }: AskedWork,
  goods: Goods,
  picks: readonly Offered[],
): Draft {
  const isThere = (id: string) => goods.lines.some((line) => line.id === id);
  const added = lines.map((work): Added => {
    const pick = picks.find(
      ({ itemId, variantId }) =>
        itemId === work.item_id && (!work.variant_id || variantId === work.variant_id),
    );
    const { quantity = 1, price_minor: price = pick?.price ?? 0, open } = work;
    const cls = open?.revenue_class;
    return {
      ...pick,
      id: newClientEventId(),
      name: pick?.name ?? open?.name ?? '',
      quantity,
      price,
      isTyped: true,
      ...(cls && { cls }),
    };
  });
  return {
    ...NO_CHANGES,
    added,
    removed: replaces.filter(isThere),
    prices: Object.fromEntries(
      repriced.flatMap(({ line_id, price_minor }) => (isThere(line_id) ? [[line_id, price_minor]] : [])),
    ),
  };
}

/** The same as something that the customer is asked to agree to first. */
export const estimateOf = (draft: Draft): Pick<NewEstimate, 'lines' | 'replaces' | 'repriced'> => ({
  lines: draft.added.map(workOfAdded),
  replaces: [...draft.removed],
  repriced: repricedOf(draft),
});

import type { CatalogItem } from '@meradin/wire/catalog/items';
import { catalogLists } from '../catalogStore';
import type { ItemEditing } from './editorStore';
import { type ItemDraft, sizesOf } from './itemDraft';
import { sameNameItems, sameNameLine } from './itemNames';

export type SaveDoubt =
  | { kind: 'free' }
  /** Whoever takes several would pay more for each. */
  | { kind: 'dearTiers'; single: number; tiers: readonly { min_qty: number; unit_price_minor: number }[] }
  | { kind: 'sameName'; lines: readonly string[] };

type Tiers = NonNullable<CatalogItem['qty_price_tiers']>;

/** `before`: what it was, if it was sold already. */
function doubtsOfPrice(single: number, before: number | undefined, prices: Tiers): SaveDoubt[] {
  if (single === 0) return before === 0 ? [] : [{ kind: 'free' }];
  const tiers = prices.filter(
    (tier) =>
      tier.is_active !== false && (tier.channel ?? 'dine_in') === 'dine_in' && tier.unit_price_minor > single,
  );
  return before !== undefined && single < before && tiers.length > 0
    ? [{ kind: 'dearTiers', single, tiers }]
    : [];
}

/** The same for a price of one size, which is sent by itself. */
export const priceDoubts = (item: CatalogItem, sizeId: string, price: number): SaveDoubt[] =>
  doubtsOfPrice(
    price,
    item.variants?.find(({ id }) => id === sizeId)?.unit_price_minor ?? item.unit_price_minor,
    item.qty_price_tiers.filter(({ item_variant_id }) => item_variant_id === sizeId),
  );

/** Nobody pays for what only the stock knows. */
const isSold = ({ status }: Pick<ItemDraft, 'status'>) => status !== 'nonaktif';

/** What most often turns out to be a slip, and is asked about before it is saved. */
export function saveDoubts({ item, copyOf, draft, base, sentName }: ItemEditing): SaveDoubt[] {
  const doubts: SaveDoubt[] = [];
  if (sizesOf(item ?? copyOf).length === 0 && isSold(draft)) {
    const before = item && isSold(base) ? base.priceMinor : undefined;
    doubts.push(...doubtsOfPrice(draft.priceMinor, before, item?.qty_price_tiers ?? []));
  }
  const { items = [], categories = [] } = catalogLists.get() ?? {};
  const name = draft.name['id-ID'] ?? '';
  // Whoever was asked, or had no reason to be, would now hear of the very item that the first press has made.
  const namesakes = item || name === sentName ? [] : sameNameItems(name, items);
  if (namesakes.length > 0) {
    const categoryOf = (id?: string) =>
      categories.find((category) => category.id === id)?.name_localized['id-ID'] ?? '';
    doubts.push({
      kind: 'sameName',
      lines: namesakes.map((other) => sameNameLine(other, categoryOf(other.category_id))),
    });
  }
  return doubts;
}

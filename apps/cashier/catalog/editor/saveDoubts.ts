import { catalogLists } from '../catalogStore';
import type { ItemEditing } from './editorStore';
import { sizesOf } from './itemDraft';
import { sameNameItems, sameNameLine } from './itemNames';

export type SaveDoubt =
  | { kind: 'free' }
  /** Whoever takes several would pay more for each. */
  | { kind: 'dearTiers'; single: number; tiers: readonly { min_qty: number; unit_price_minor: number }[] }
  | { kind: 'sameName'; lines: readonly string[] };

/** What most often turns out to be a slip, and is asked about before it is saved. */
export function saveDoubts({ item, draft, base, sentName }: ItemEditing): SaveDoubt[] {
  const doubts: SaveDoubt[] = [];
  const becomesFree = draft.priceMinor === 0 && (!item || base.priceMinor > 0);
  if (becomesFree && sizesOf(item).length === 0) doubts.push({ kind: 'free' });
  const single = draft.priceMinor;
  const tiers = (item?.qty_price_tiers ?? []).filter(
    (tier) =>
      tier.is_active !== false && (tier.channel ?? 'dine_in') === 'dine_in' && tier.unit_price_minor > single,
  );
  if (single > 0 && single < base.priceMinor && tiers.length > 0 && sizesOf(item).length === 0)
    doubts.push({ kind: 'dearTiers', single, tiers });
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

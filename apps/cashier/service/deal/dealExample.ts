/*
 * Puts a percentage into words by means of one service and its average price. dearestInMaterials
 * picks that service from the margin rows, and dealExample takes discount and materials off its
 * price as the terms say and works out the share. Amounts are whole numbers throughout.
 */
import { mulDivHalfUp } from '@meradin/domain/money/mulDiv';
import type { ItemMarginRow } from '@meradin/wire/reports/itemMargin';
import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';
import type { Rate } from './dealRules';

/** Something that people can imagine the deal by. */
export interface DealSample {
  name: string;
  /**
   * The average that was taken for one sale, not the list price.
   */
  price: number;
  /** What its materials cost on average. */
  materials?: number;
}

/** The service that takes the most material of those that are sold. Undefined where none is known to take any. */
export function dearestInMaterials(
  rows: readonly ItemMarginRow[],
  itemOfSize: ReadonlyMap<string, { id: string; name: string }>,
): DealSample | undefined {
  // Keyed by item, so that the sizes of one service add up to a single average.
  const sums = new Map<string, { name: string; qty: number; revenue: number; cost: number }>();
  for (const row of rows) {
    const item = itemOfSize.get(row.item_variant_id);
    // Rows without a positive quantity are left out, which also keeps the division by qty below
    // from meeting 0.
    if (!item || row.qty_sold <= 0 || row.cogs_status === 'none') continue;
    const { name, qty, revenue, cost } = sums.get(item.id) ?? {
      name: item.name,
      qty: 0,
      revenue: 0,
      cost: 0,
    };
    sums.set(item.id, {
      name,
      qty: qty + row.qty_sold,
      revenue: revenue + row.revenue_minor,
      cost: cost + row.cogs_minor + row.estimated_cogs_minor,
    });
  }
  // Total cost over quantity decides, not the total itself: 64.000 over 2 sold beats 9.000 over 9.
  return [...sums.values()]
    .map(({ name, qty, revenue, cost }) => ({
      name,
      price: Math.round(revenue / qty),
      materials: Math.round(cost / qty),
    }))
    .filter(({ materials }) => materials > 0)
    .sort((one, other) => other.materials - one.materials)[0];
}

/** "Contoh Creambath Rp 90.000, bahan Rp 12.000: dapat Rp 31.200." Only a percentage needs one. */
export function dealExample(
  { kind, value }: Rate,
  sample: DealSample | undefined,
  terms: { afterDiscount: boolean; lessMaterials: boolean },
  t: Translate,
): string | null {
  if (kind !== 'percent' || value <= 0 || !sample || sample.price <= 0) return null;
  // The example assumes a discount of a tenth: 15.000 on 150.000.
  const discount = terms.afterDiscount ? Math.round(sample.price / 10) : 0;
  const materials = terms.lessMaterials ? (sample.materials ?? 0) : 0;
  // Materials dearer than the price would otherwise make the share negative.
  const base = Math.max(0, sample.price - discount - materials);
  // The value is in hundredths of a percent, hence the 10,000: 103.000 at 4000 gives 41.200. Parts
  // that are false drop out before joining.
  return t('deal.exampleTpl', {
    about: [
      `${sample.name} ${fmtIDR(sample.price)}`,
      discount > 0 && t('deal.example.discountTpl', { amount: fmtIDR(discount) }),
      materials > 0 && t('deal.example.materialsTpl', { amount: fmtIDR(materials) }),
    ]
      .filter(Boolean)
      .join(', '),
    amount: fmtIDR(mulDivHalfUp(base, value, 10_000)),
  });
}

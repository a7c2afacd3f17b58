/** `value` is basis points for "percent", whole rupiah per unit sold for "fixed". */
export type CommissionKind = 'percent' | 'fixed' | 'none';

interface Dated {
  effective_from: string;
  seq: number;
}

/** One dated version of an outlet's commission settings. */
export interface CommissionSettingsRow extends Dated {
  base: 'before_discount' | 'after_discount';
  /** Null: services earn nothing where no rate says otherwise. */
  default_kind: CommissionKind | null;
  default_value: number;
  asisten_kind: CommissionKind;
  asisten_value: number;
  /** Who pays the assistant: the shop on top, or the performers out of their own. */
  asisten_source: 'shop' | 'utama';
  goods_kind: CommissionKind;
  goods_value: number;
  materials_deducted?: boolean;
}

/** A dated rule for one staff member, one item, or both; null stands for all of them. */
export interface CommissionRate extends Dated {
  staff_id: string | null;
  item_id: string | null;
  /** "none" ends an earlier rule from this date on. */
  kind: CommissionKind;
  value: number;
}

/** The rule one person earns by, and where it comes from. */
export interface CommissionResolution {
  kind: 'percent' | 'fixed' | null;
  value: number;
  source: 'pair' | 'item' | 'staff' | 'goods' | 'outlet' | 'none';
}

export function commissionSettingsAt<Row extends CommissionSettingsRow>(
  rows: readonly Row[],
  date: string,
): Row | null {
  return latestAt(rows, date);
}

export function commissionRateAt(
  rates: readonly CommissionRate[],
  staffId: string | null,
  itemId: string | null,
  date: string,
): CommissionRate | null {
  return latestAt(
    rates.filter((rate) => rate.staff_id === staffId && rate.item_id === itemId),
    date,
  );
}

function latestAt<T extends Dated>(rows: readonly T[], date: string): T | null {
  let latest: T | null = null;
  for (const row of rows) {
    if (row.effective_from > date) continue;
    const later =
      latest === null ||
      row.effective_from > latest.effective_from ||
      (row.effective_from === latest.effective_from && row.seq > latest.seq);
    if (later) latest = row;
  }
  return latest;
}

/** The rule a person earns by: the closest rate that pays, else the outlet's default. */
export function commissionResolve(
  rates: readonly CommissionRate[],
  settings: CommissionSettingsRow | null,
  staffId: string,
  itemId: string | null,
  isGoods: boolean,
  date: string,
): CommissionResolution {
  const candidates: [CommissionResolution['source'], string | null, string | null][] = [];
  if (itemId !== null) candidates.push(['pair', staffId, itemId], ['item', null, itemId]);
  // A general rate of a staff member is for their services, not for what they sell.
  if (!isGoods) candidates.push(['staff', staffId, null]);
  for (const [source, staff, item] of candidates) {
    const rate = commissionRateAt(rates, staff, item, date);
    if (rate !== null && rate.kind !== 'none') return { kind: rate.kind, value: rate.value, source };
  }

  const kind = isGoods ? settings?.goods_kind : settings?.default_kind;
  if (settings === null || !pays(kind)) return { kind: null, value: 0, source: 'none' };
  return isGoods
    ? { kind, value: settings.goods_value, source: 'goods' }
    : { kind, value: settings.default_value, source: 'outlet' };
}

export function pays(kind: CommissionKind | null | undefined): kind is 'percent' | 'fixed' {
  return kind === 'percent' || kind === 'fixed';
}

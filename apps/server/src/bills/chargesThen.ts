import type { RoundingTenant } from '@meradin/domain/bill/taxContext';
import type { MomentRounding } from '@meradin/domain/preorder/momentRounding';
import { CatalogItem } from '@meradin/wire/catalog/items';
import { Outlet } from '@meradin/wire/outlet/outlets';
import Type, { type Static } from 'typebox';
import type { ItemRow } from '../catalog/itemRows.ts';

const { properties: fields } = Type.Pick(Outlet, [
  'ppn_rate',
  'pb1_rate',
  'ppn_bm_rate',
  'default_service_charge_pct',
  'ppn_on_service_charge',
  'pb1_spares_ppn',
  'tax_stacking_mode',
  'pb1_off_order_types',
  'service_off_order_types',
  'rounding_strategy',
  'hiburan_config',
]);
const FIELDS = Object.keys(fields) as (keyof typeof fields)[];

const TAX_FLAGS = [
  'tax_inclusive',
  'apply_service_charge',
  'apply_ppn',
  'apply_pb1',
  'apply_ppn_bm',
] as const;

/** What an outlet charged beside its prices, and how it rounded, on the day on which an order was taken in. */
export const ChargesThen = Type.Object({
  outlet: Type.Partial(Type.Object(fields)),
  cash_rounding_step: Type.Optional(Type.Integer()),
  cash_rounding_direction: Type.Optional(Type.Enum(['up', 'down', 'nearest'])),
  /** By item: whether its price held its taxes, and which it bore. Of what was added later, the catalog knows. */
  items: Type.Optional(Type.Record(Type.String(), Type.Partial(Type.Pick(CatalogItem, TAX_FLAGS)))),
});
export type ChargesThen = Static<typeof ChargesThen>;

export const chargesNow = (
  outlet: Outlet,
  tenant: TaxingTenant & RoundingTenant,
  sold: readonly ItemRow[],
): ChargesThen => ({
  outlet: Object.fromEntries(FIELDS.map((field) => [field, outlet[field]])),
  cash_rounding_step: tenant.cash_rounding_step,
  cash_rounding_direction: tenant.cash_rounding_direction,
  items: Object.fromEntries(
    sold.map((item) => {
      const taxed = taxedItem(item, tenant);
      return [item.id, Object.fromEntries(TAX_FLAGS.map((flag) => [flag, taxed[flag]]))];
    }),
  ),
});

interface TaxingTenant {
  item_tax_inclusive_default?: boolean | undefined;
}

/** An item with what its taxes hang on. */
export const taxedItem = <I extends ItemRow>(item: I, tenant: TaxingTenant | undefined) => ({
  ...item,
  tax_inclusive: item.tax_inclusive_override ?? tenant?.item_tax_inclusive_default ?? true,
});

/** The items as they were taxed then. */
export function itemsThen<I extends object>(
  then: ChargesThen | undefined,
  today: ReadonlyMap<string, I>,
): ReadonlyMap<string, I> {
  if (!then?.items) return today;
  const items = new Map(today);
  for (const [id, flags] of Object.entries(then.items)) {
    const item = today.get(id);
    if (item) items.set(id, { ...item, ...flags });
  }
  return items;
}

/** The outlet as it was then, where the order says so. What it didn't charge then, it doesn't charge now. */
export function chargesOf<O extends Outlet, T extends RoundingTenant>(
  then: ChargesThen | undefined,
  outlet: O,
  tenant: T | undefined,
): { outlet: O; rounding: RoundingTenant | undefined } {
  if (!then) return { outlet, rounding: tenant };
  const today = Object.fromEntries(
    Object.entries(outlet).filter(([name]) => !FIELDS.includes(name as never)),
  );
  return { outlet: { ...today, hiburan_config: null, ...then.outlet } as O, rounding: then };
}

/** How cash is rounded for what was ordered by them. */
export const roundingThen = (charges: ChargesThen | undefined): MomentRounding => ({
  outlet: charges?.outlet.rounding_strategy ?? 'none',
  cashStep: charges?.cash_rounding_step ?? 0,
  cashDirection: charges?.cash_rounding_direction ?? 'nearest',
});

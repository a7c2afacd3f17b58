import type { RoundingTenant } from '@meradin/domain/bill/taxContext';
import { Outlet } from '@meradin/wire/outlet/outlets';
import Type, { type Static } from 'typebox';

const { properties: fields } = Type.Pick(Outlet, [
  'ppn_rate',
  'pb1_rate',
  'ppn_bm_rate',
  'default_service_charge_pct',
  'ppn_on_service_charge',
  'tax_stacking_mode',
  'pb1_off_order_types',
  'service_off_order_types',
  'rounding_strategy',
  'hiburan_config',
]);
const FIELDS = Object.keys(fields) as (keyof typeof fields)[];

/** What an outlet charged beside its prices, and how it rounded, on the day on which an order was taken in. */
export const ChargesThen = Type.Object({
  outlet: Type.Partial(Type.Object(fields)),
  cash_rounding_step: Type.Optional(Type.Integer()),
  cash_rounding_direction: Type.Optional(Type.Enum(['up', 'down', 'nearest'])),
});
export type ChargesThen = Static<typeof ChargesThen>;

export const chargesNow = (outlet: Outlet, tenant: RoundingTenant): ChargesThen => ({
  outlet: Object.fromEntries(FIELDS.map((field) => [field, outlet[field]])),
  cash_rounding_step: tenant.cash_rounding_step,
  cash_rounding_direction: tenant.cash_rounding_direction,
});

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

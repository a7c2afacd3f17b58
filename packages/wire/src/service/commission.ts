import Type, { type Static } from 'typebox';
import { EventId, Id, IdOf, Nullable, OneOf } from '../fields.ts';
import { BusinessDate } from './serviceStaff.ts';

export const RateKind = OneOf(['percent', 'fixed', 'none']);

/** For everybody or one person, for all services or one item. "none" ends an earlier rate from that day on. */
const RateScope = {
  staff_id: Nullable(IdOf('service_staff')),
  item_id: Nullable(IdOf('items')),
  kind: RateKind,
  /** Basis points, or whole rupiah for each unit. */
  value: Type.Integer(),
};

export const CommissionRate = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  ...RateScope,
  effective_from: BusinessDate,
  seq: Type.Integer(),
});
export type CommissionRate = Static<typeof CommissionRate>;

const Rules = {
  /** Whether discounts are the shop's matter, or lower what people earn as well. */
  base: OneOf(['before_discount', 'after_discount']),
  default_kind: Nullable(OneOf(['percent', 'fixed'])),
  default_value: Type.Integer(),
  asisten_kind: RateKind,
  asisten_value: Type.Integer(),
  /** Who pays assistants: the shop on top, or the main one out of their own. */
  asisten_source: OneOf(['shop', 'utama']),
  goods_kind: RateKind,
  goods_value: Type.Integer(),
  /** People earn on what is left of a service after its materials. */
  materials_deducted: Type.Optional(Type.Boolean()),
};

export const CommissionSettings = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  ...Rules,
  effective_from: BusinessDate,
  seq: Type.Integer(),
});
export type CommissionSettings = Static<typeof CommissionSettings>;

const Versions = {
  settings: Type.Array(CommissionSettings),
  rates: Type.Array(CommissionRate),
};

export const OutletCommission = Type.Object({
  today: BusinessDate,
  current: Type.Object({ settings: Nullable(CommissionSettings), rates: Versions.rates }),
  /** Those of the past and of days to come, too. */
  history: Type.Object(Versions),
});
export type OutletCommission = Static<typeof OutletCommission>;

const Dated = {
  client_event_id: Type.Optional(EventId),
  effective_from: BusinessDate,
  /** It changes what people have earned already. */
  confirm_backdate: Type.Optional(Type.Boolean()),
};

export const SaveCommissionRates = Type.Object({
  ...Dated,
  rates: Type.Array(Type.Object(RateScope), { minItems: 1, maxItems: 500 }),
});
export type SaveCommissionRates = Static<typeof SaveCommissionRates>;

export const SaveCommissionSettings = Type.Object({
  ...Dated,
  /** The version that the person has seen. */
  based_on_id: Nullable(IdOf('commission_settings')),
  ...Rules,
});
export type SaveCommissionSettings = Static<typeof SaveCommissionSettings>;

export const AffectedQuery = Type.Object({
  from: BusinessDate,
  to: Type.Optional(BusinessDate),
  staff_id: Type.Optional(IdOf('service_staff')),
  item_id: Type.Optional(IdOf('items')),
});
export type AffectedQuery = Static<typeof AffectedQuery>;

export const CommissionAffected = Type.Object({
  from: BusinessDate,
  past_sales: Type.Integer(),
  today_sales: Type.Integer(),
  owed_from: Nullable(BusinessDate),
});
export type CommissionAffected = Static<typeof CommissionAffected>;

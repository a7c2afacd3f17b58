import Type, { type Static } from 'typebox';
import { Id, Nullable, OneOf, Time } from './fields.ts';

/** A business. The settings that hold for all its outlets are fields of this record. */
export const Tenant = Type.Object({
  id: Id,
  display_name: Type.String(),
  legal_name: Type.String(),
  npwp: Type.String(),
  /** Whole rupiah; 0 for no rounding of cash. */
  cash_rounding_step: Type.Integer(),
  cash_rounding_direction: OneOf(['nearest', 'up', 'down']),
  item_tax_inclusive_default: Type.Boolean({ default: true }),
  wa_receipts_enabled: Type.Boolean({ default: true }),
  /** What one customer may owe at most; missing or 0 for no limit. */
  member_debt_ceiling_minor: Type.Optional(Type.Integer()),
  receipt_config: Type.Optional(Type.Record(Type.String(), Type.Unknown())),
  onboarding_completed_at: Nullable(Time),
  suspended_at: Nullable(Time),
  created_at: Time,
});
export type Tenant = Static<typeof Tenant>;

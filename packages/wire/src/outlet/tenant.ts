import Type, { type Static } from 'typebox';
import { Amount, Id, Nullable, OneOf, Time } from '../fields.ts';

/** A business. The settings that hold for all its outlets are fields of this record. */
export const Tenant = Type.Object({
  id: Id,
  display_name: Type.String(),
  legal_name: Type.String(),
  npwp: Type.String(),
  /** Whole rupiah; 0 for no rounding of cash. */
  cash_rounding_step: Type.Integer(),
  cash_rounding_direction: OneOf(['nearest', 'up', 'down']),
  /** It charges PPN; missing while nobody has said so. */
  is_pkp: Type.Optional(Type.Boolean()),
  item_tax_inclusive_default: Type.Boolean({ default: true }),
  wa_receipts_enabled: Type.Boolean({ default: true }),
  /** What one customer may owe at most; missing or 0 for no limit. */
  member_debt_ceiling_minor: Type.Optional(Amount),
  /** What cashiers may take off a bill by themselves, in percent; missing or 0 for no limit. */
  manual_discount_limit_pct: Type.Optional(Nullable(Type.Integer({ minimum: 0, maximum: 100 }))),
  /** Every discount needs a manager. The percent then stays at 10, for tills that don't know this. */
  manual_discount_limit_all: Type.Optional(Type.Boolean()),
  /** Quick discounts and promotions count toward that limit too. */
  manual_discount_includes_presets: Type.Optional(Type.Boolean()),
  /** Also the owner may agree to more, by a code that is sent to them. */
  discount_owner_code: Type.Optional(Type.Boolean()),
  receipt_config: Type.Optional(Type.Record(Type.String(), Type.Unknown())),
  /** Of all items that don't say otherwise, and who certifies it: "BPJPH" or "MUI". */
  default_halal_status: Type.Optional(
    OneOf(['unspecified', 'certified', 'self_declared_halal', 'contains_non_halal']),
  ),
  halal_certificate_body: Type.Optional(Type.String({ maxLength: 20 })),
  halal_certificate_number: Type.Optional(Type.String({ maxLength: 60 })),
  /** A day such as "2027-03-31"; "" for none. */
  halal_certificate_expires_at: Type.Optional(Type.String({ pattern: '^(\\d{4}-\\d{2}-\\d{2})?$' })),
  /** That of its first outlet. */
  business_type: Type.Optional(Type.String()),
  /** What is played on the courts that it rents out. */
  court_sport: Type.Optional(Type.String({ maxLength: 40 })),
  /** The picture that receipts print. */
  logo_url: Type.Optional(Type.String()),
  /** Where people outside reach the server, as far as it knows. */
  server_url: Type.Optional(Type.String()),
  /** The step of the setup that somebody reached last. */
  onboarding_step: Type.Optional(Type.String()),
  onboarding_completed_at: Nullable(Time),
  suspended_at: Nullable(Time),
  created_at: Time,
});
export type Tenant = Static<typeof Tenant>;

/** What receipts say, as a manager changes it. Logos come another way. */
export const ReceiptSettings = Type.Partial(
  Type.Object({
    title_line: Type.String({ maxLength: 80 }),
    footer_thank_you: Type.String({ maxLength: 300 }),
    footer_extra_lines: Type.Array(Type.String({ maxLength: 80 }), { maxItems: 10 }),
    show_tax_breakdown: Type.Boolean(),
    show_cashier_name: Type.Boolean(),
    /** Of services: who served. */
    show_staff: Type.Boolean(),
    /** What a tip is a part of, in services. */
    tip_base: OneOf(['service', 'all']),
    show_table_number: Type.Boolean(),
    show_outlet_address: Type.Boolean(),
    print_logo: Type.Boolean(),
    show_halal_badge: Type.Boolean(),
    secondary_name_langs: Type.Array(Type.String({ maxLength: 10 }), { maxItems: 5 }),
  }),
);
export type ReceiptSettings = Static<typeof ReceiptSettings>;

const { manual_discount_limit_pct, manual_discount_limit_all } = Tenant.properties;
const { member_debt_ceiling_minor } = Tenant.properties;
const { manual_discount_includes_presets, discount_owner_code } = Tenant.properties;
const { default_halal_status, halal_certificate_body } = Tenant.properties;
const { halal_certificate_number, halal_certificate_expires_at } = Tenant.properties;
const { business_type, court_sport } = Tenant.properties;

export const TenantChange = Type.Object({
  display_name: Type.Optional(Type.String()),
  /** As papers for the tax office name the business. */
  legal_name: Type.Optional(Type.String()),
  npwp: Type.Optional(Type.String()),
  receipt_config: Type.Optional(ReceiptSettings),
  default_halal_status,
  halal_certificate_body,
  halal_certificate_number,
  halal_certificate_expires_at,
  business_type,
  court_sport,
  member_debt_ceiling_minor,
  manual_discount_limit_pct,
  manual_discount_limit_all,
  manual_discount_includes_presets,
  discount_owner_code,
  is_pkp: Type.Optional(Type.Boolean()),
  item_tax_inclusive_default: Type.Optional(Type.Boolean()),
  /** With the one above: whether what is on the menu keeps the price that guests pay today, or follows as well. */
  keeps_items: Type.Optional(Type.Boolean()),
});
export type TenantChange = Static<typeof TenantChange>;

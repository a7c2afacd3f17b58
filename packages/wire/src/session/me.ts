import Type, { type Static } from 'typebox';
import { Id, IdOf, OneOf } from '../fields.ts';
import { Vertical } from '../outlet/outlets.ts';
import { Tenant } from '../outlet/tenant.ts';
import { Channel } from './otp.ts';

export const IdentifierStatus = OneOf(['none', 'unproven', 'unverified', 'verified']);
export type IdentifierStatus = Static<typeof IdentifierStatus>;

/** The person who is signed in. Missing texts are empty, as are the times of what was never verified. */
export const Me = Type.Object({
  user_id: IdOf('users'),
  display_name: Type.String(),
  email: Type.String(),
  phone: Type.String(),
  email_verified_at: Type.String(),
  phone_verified_at: Type.String(),
  has_password: Type.Boolean(),
  identifier_status: Type.Object({ email: IdentifierStatus, phone: IdentifierStatus }),
  /** "business_owner" for the owner, else the role. Missing, like the next, while no business is chosen. */
  resolved_role: Type.Optional(Type.String()),
  cashier_pin_set: Type.Optional(Type.Boolean()),
});
export type Me = Static<typeof Me>;

const {
  id,
  display_name,
  cash_rounding_step,
  cash_rounding_direction,
  item_tax_inclusive_default,
  manual_discount_limit_pct,
  manual_discount_limit_all,
  manual_discount_includes_presets,
  discount_owner_code,
} = Tenant.properties;

/** The person's businesses, with the settings that the till needs at once and offline. */
export const MeAccess = Type.Object({
  user_id: IdOf('users'),
  tenants: Type.Array(
    Type.Object({
      id,
      display_name,
      cash_rounding_step,
      cash_rounding_direction,
      item_tax_inclusive_default,
      manual_discount_limit_pct,
      manual_discount_limit_all,
      manual_discount_includes_presets,
      discount_owner_code,
    }),
  ),
  wa_receipts_enabled: Type.Boolean(),
  /** By which ways the business can write to people, also while one is down. Earlier servers didn't say, and took all. */
  sends_by: Type.Optional(Type.Array(Channel)),
  /** For trying things out: what it sends reaches nobody. Earlier servers didn’t say. */
  is_sample: Type.Optional(Type.Boolean()),
});
export type MeAccess = Static<typeof MeAccess>;

export const Workplace = Type.Object({
  tenant_id: IdOf('tenants'),
  tenant_name: Type.String(),
  business_name: Type.String(),
  role: Type.String(),
  suspended: Type.Boolean(),
  /** Those where the person may work. */
  outlets: Type.Array(
    Type.Object({ id: Id, name: Type.String(), vertical: Vertical, address: Type.String() }),
  ),
});
export type Workplace = Static<typeof Workplace>;

export const WorkplaceList = Type.Object({ workplaces: Type.Array(Workplace) });
export type WorkplaceList = Static<typeof WorkplaceList>;

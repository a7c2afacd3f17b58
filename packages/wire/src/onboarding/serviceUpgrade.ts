import Type, { type Static } from 'typebox';
import { LooseId, Nullable } from '../fields.ts';
import { Outlet } from '../outlet/outlets.ts';

const Count = Type.Integer({ minimum: 0 });
const BusinessType = Type.String({ minLength: 1, maxLength: 100 });

/** What has to end first. */
export const UpgradeBlocker = Type.Union([
  Type.Object({
    code: Type.Literal('shift_open'),
    staff_name: Nullable(Type.String()),
    device_name: Nullable(Type.String()),
  }),
  /** Open bills, guests who are expected, and hours that members have bought ahead. */
  Type.Object({ code: Type.Literal('still_owed'), count: Count }),
  Type.Object({ code: Type.Literal('outlet_vertical_mix_unsupported'), other_outlets: Count }),
]);
export type UpgradeBlocker = Static<typeof UpgradeBlocker>;

export const ServiceUpgradeQuery = Type.Object({ business_type: Type.Optional(BusinessType) });

/** What an outlet that has sold already would be as a service. */
export const ServiceUpgradeCheck = Type.Object({
  already_service: Type.Boolean(),
  eligible: Type.Boolean(),
  blockers: Type.Array(UpgradeBlocker),
  business_type: Nullable(Type.String()),
  /** Of what the owner was shown. */
  expected_version: Type.String(),
  services: Count,
  archived: Count,
  silent_tills: Count,
});
export type ServiceUpgradeCheck = Static<typeof ServiceUpgradeCheck>;

export const ServiceUpgrade = Type.Object({
  business_type: BusinessType,
  expected_version: Type.String({ maxLength: 200 }),
  client_event_id: Type.Optional(LooseId),
});
export type ServiceUpgrade = Static<typeof ServiceUpgrade>;

export const ServiceUpgradeAnswer = Type.Object({ outlet: Outlet, services: Count, archived: Count });
export type ServiceUpgradeAnswer = Static<typeof ServiceUpgradeAnswer>;

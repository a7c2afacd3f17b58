import Type, { type Static } from 'typebox';
import { OneOf } from '../fields.ts';

/** From lenient to strict: at once, with one's own PIN, with another person's PIN, not at all. */
export const CapabilityMode = OneOf(['allow', 'self_pin', 'approval', 'deny']);
export type CapabilityMode = Static<typeof CapabilityMode>;

export const RolePermissions = Type.Object({
  /** What each role may do as things stand: at once, and with a PIN. */
  rows: Type.Array(
    Type.Object({
      key: Type.String(),
      roles: Type.Record(Type.String(), Type.Boolean()),
      pin_roles: Type.Array(Type.String()),
    }),
  ),
  /** What the business has decided itself. */
  modes: Type.Record(
    Type.String(),
    Type.Object({ configured: Type.Boolean(), modes: Type.Record(Type.String(), CapabilityMode) }),
  ),
});
export type RolePermissions = Static<typeof RolePermissions>;

export const RolePermissionChanges = Type.Object({
  changes: Type.Array(Type.Object({ role: Type.String(), capability: Type.String(), mode: CapabilityMode }), {
    maxItems: 1000,
  }),
});
export type RolePermissionChanges = Static<typeof RolePermissionChanges>;

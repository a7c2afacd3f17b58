import Type, { type Static } from 'typebox';
import { Id, IdOf, Nullable, OneOf, Time } from '../fields.ts';
import { BusinessDate } from '../service/serviceStaff.ts';

/** A member at the door. */
export const MemberCheckin = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  device_id: IdOf('devices'),
  customer_id: IdOf('customers'),
  at: Time,
  kind: OneOf(['member', 'class_only']),
  decision: OneOf(['in', 'in_override', 'refused']),
  /** What the till said about the membership, from what it knew. */
  shown_judged: Type.Unknown(),
  authored_offline: Type.Boolean(),
  /** By which they came in, and whose visit it was. */
  membership_id: Type.Optional(Nullable(IdOf('memberships'))),
});
export type MemberCheckin = Static<typeof MemberCheckin>;

export const NewMemberCheckins = Type.Object({
  checkins: Type.Array(
    Type.Object({
      ...MemberCheckin.properties,
      override_token: Type.Optional(Type.String()),
      /** Whose PIN it was. Counts alone where the server can't have seen it, or no longer knows the token. */
      approver_user_id: Type.Optional(IdOf('users')),
    }),
    { minItems: 1, maxItems: 100 },
  ),
});
export type NewMemberCheckins = Static<typeof NewMemberCheckins>;

export const MemberCheckinQuery = Type.Object({ outlet_id: IdOf('outlets'), date: BusinessDate });
/** Who came on a business day, the last one first. */
export const MemberCheckinDay = Type.Object({
  date: BusinessDate,
  checkins: Type.Array(
    Type.Object({
      ...Type.Omit(MemberCheckin, ['shown_judged', 'outlet_id', 'device_id']).properties,
      customer_name: Type.String(),
      approver_name: Nullable(Type.String()),
      /** Only the till says who approved it. */
      is_unproven: Type.Boolean(),
    }),
  ),
});
export type MemberCheckinDay = Static<typeof MemberCheckinDay>;

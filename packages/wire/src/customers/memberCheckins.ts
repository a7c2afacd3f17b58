import Type, { type Static } from 'typebox';
import { Id, OneOf, Time } from '../fields.ts';

/** A member at the door. */
export const MemberCheckin = Type.Object({
  id: Id,
  outlet_id: Id,
  device_id: Id,
  customer_id: Id,
  at: Time,
  kind: OneOf(['member', 'class_only']),
  decision: OneOf(['in', 'in_override', 'refused']),
  /** What the till said about the membership, from what it knew. */
  shown_judged: Type.Unknown(),
  authored_offline: Type.Boolean(),
});
export type MemberCheckin = Static<typeof MemberCheckin>;

export const NewMemberCheckins = Type.Object({
  checkins: Type.Array(
    Type.Object({ ...MemberCheckin.properties, override_token: Type.Optional(Type.String()) }),
    { minItems: 1, maxItems: 100 },
  ),
});
export type NewMemberCheckins = Static<typeof NewMemberCheckins>;

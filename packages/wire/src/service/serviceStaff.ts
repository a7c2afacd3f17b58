import Type, { type Static } from 'typebox';
import { Id, IdOf, Nullable, OneOf, Time } from '../fields.ts';

/** A day as the outlet counts it: "2026-03-20". */
export const BusinessDate = Type.String({ format: 'date' });

/** An exception to the weekly days off. */
export const StaffDay = Type.Object({
  business_date: BusinessDate,
  status: OneOf(['on', 'off']),
  until: Type.Optional(Type.String({ maxLength: 40 })),
});
export type StaffDay = Static<typeof StaffDay>;

const Text = Type.String({ maxLength: 200 });

/** Someone who serves customers at an outlet, whether or not they sign in at its tills. */
export const ServiceStaff = Type.Object({
  id: Id,
  outlet_id: IdOf('outlets'),
  name: Type.String({ minLength: 1, maxLength: 200 }),
  nickname: Nullable(Text),
  role_label: Nullable(Text),
  color: Text,
  user_id: Nullable(IdOf('users')),
  linked_owner: Type.Boolean(),
  serves: Type.Boolean(),
  /** 1 is Monday, 7 is Sunday. */
  regular_days_off: Type.Array(Type.Integer({ minimum: 1, maximum: 7 })),
  days: Type.Array(StaffDay),
  archived_at: Nullable(Time),
});
export type ServiceStaff = Static<typeof ServiceStaff>;

export const ServiceStaffQuery = Type.Object({ outlet_id: IdOf('outlets') });
export const ServiceStaffList = Type.Object({ staff: Type.Array(ServiceStaff) });
export type ServiceStaffList = Static<typeof ServiceStaffList>;

const FIELDS = ['name', 'nickname', 'role_label', 'color', 'serves', 'regular_days_off'] as const;
export const StaffField = OneOf([...FIELDS, 'user_id']);
export type StaffField = Static<typeof StaffField>;

export const PutServiceStaff = Type.Object({
  ...Type.Pick(ServiceStaff, ['outlet_id', ...FIELDS]).properties,
  user_id: Type.Optional(Nullable(IdOf('users'))),
  client_updated_at: Time,
  /** What somebody has changed of it. The rest may be older than what the server has. */
  changed: Type.Optional(Type.Array(StaffField)),
});
export type PutServiceStaff = Static<typeof PutServiceStaff>;

/** `applied` is false when somebody had changed the same later, and that has come before. */
export const PutStaffAnswer = Type.Object({ applied: Type.Boolean(), staff: ServiceStaff });
export type PutStaffAnswer = Static<typeof PutStaffAnswer>;

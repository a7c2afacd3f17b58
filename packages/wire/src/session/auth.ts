import Type, { type Static } from 'typebox';
import { IdOf, IdTextOf, OneOf, Time } from '../fields.ts';
import { Channel, CodeProof } from './otp.ts';

export const PASSWORD_MIN_LENGTH = 8;

/** What a device must know before anyone signs in. */
export const AuthPolicy = Type.Object({
  otp_required_signup: Type.Boolean(),
  otp_required_password_reset: Type.Boolean(),
  /** Older applications must be updated first; "" asks for nothing. */
  min_cashier_version: Type.String(),
  recommended_cashier_version: Type.String(),
  password_login: Type.Boolean(),
  whatsapp_down: Type.Boolean(),
});
export type AuthPolicy = Static<typeof AuthPolicy>;

/** With a password, a code, or both where the server asked for the second after the first. */
export const Login = Type.Object({
  phone: Type.Optional(Type.String({ maxLength: 40 })),
  email: Type.Optional(Type.String({ maxLength: 254 })),
  password: Type.Optional(Type.String({ maxLength: 200 })),
  ...CodeProof.properties,
  /** "email" when the code went to the address of the account that the phone number names. */
  otp_via: Type.Optional(OneOf(['email'])),
  /** Of the device, such as "en-US". */
  locale: Type.Optional(Type.String({ maxLength: 20 })),
});
export type Login = Static<typeof Login>;

export const AccountKind = OneOf(['business_owner', 'business_admin', 'tenant_user']);
export type AccountKind = Static<typeof AccountKind>;

export const AccountSession = Type.Object({
  token: Type.String(),
  expires_at: Time,
  user: Type.Object({
    user_id: IdOf('users'),
    display_name: Type.String(),
    email: Type.String(),
    kind: AccountKind,
  }),
});
export type AccountSession = Static<typeof AccountSession>;

/** The password was right, but the account also wants a code; the gate token asks for one. */
export const SecondStep = Type.Object({
  gate_token: Type.String(),
  channel: Channel,
  masked: Type.String(),
});
export type SecondStep = Static<typeof SecondStep>;

export const LoginAnswer = Type.Union([AccountSession, SecondStep]);
export type LoginAnswer = Static<typeof LoginAnswer>;

export const PinLogin = Type.Object({
  user_id: IdTextOf('users', { maxLength: 64 }),
  /** May be empty on a till that isn't paired yet. */
  outlet_id: Type.Optional(IdTextOf('outlets', { maxLength: 64 })),
  /** The till that the PIN is typed at. */
  device_id: Type.Optional(IdTextOf('devices', { maxLength: 64 })),
  pin: Type.String({ maxLength: 12 }),
});
export type PinLogin = Static<typeof PinLogin>;

export const StaffSession = Type.Object({
  staff_name: Type.String(),
  role: Type.String(),
  token: Type.String(),
  expires_at: Time,
});
export type StaffSession = Static<typeof StaffSession>;

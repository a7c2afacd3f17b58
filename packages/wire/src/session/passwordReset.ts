import Type, { type Static } from 'typebox';
import { CodeProof, Kept } from './otp.ts';

/** Sends a link to the address. The answer is the same whether an account has it or not. */
export const ForgotPassword = Type.Object({
  email: Type.String({ maxLength: 254 }),
  locale: Type.Optional(Type.String({ maxLength: 20 })),
});
export type ForgotPassword = Static<typeof ForgotPassword>;

export const PasswordLinkAsked = Type.Object(Kept);
export type PasswordLinkAsked = Static<typeof PasswordLinkAsked>;

export const ResetByPhone = Type.Object({
  phone: Type.String({ maxLength: 40 }),
  ...CodeProof.properties,
  new_password: Type.String({ maxLength: 200 }),
});
export type ResetByPhone = Static<typeof ResetByPhone>;

import Type, { type Static } from 'typebox';
import { EventId, OneOf } from '../fields.ts';
import { Vertical } from '../outlet/outlets.ts';
import { AccountSession } from './auth.ts';
import { CodeProof } from './otp.ts';

const Name = Type.String({ maxLength: 200 });

/** A new owner with their first business and outlet. */
export const SignupRequest = Type.Object({
  owner_email: Type.String({ maxLength: 254 }),
  /** May be empty: the owner then signs in with codes. */
  owner_password: Type.String({ maxLength: 200 }),
  owner_display_name: Name,
  business_legal_name: Name,
  business_display_name: Name,
  first_tenant_display_name: Name,
  first_tenant_legal_name: Name,
  first_tenant_outlet_code: Type.String({ maxLength: 40 }),
  first_tenant_outlet_vertical: Vertical,
  phone: Type.String({ maxLength: 40 }),
  business_type: Type.Optional(Type.String({ maxLength: 60 })),
  /** Where the device is, such as "Asia/Makassar". */
  timezone: Type.Optional(Type.String({ maxLength: 60 })),
  /** Of the device, such as "en-US". */
  locale: Type.Optional(Type.String({ maxLength: 20 })),
  email_proof: Type.Optional(Type.String({ maxLength: 200 })),
  ...CodeProof.properties,
  /** The same id again means the same account, never a second business. */
  client_request_id: Type.Optional(EventId),
});
export type SignupRequest = Static<typeof SignupRequest>;

export const SignupAnswer = Type.Object({
  ...AccountSession.properties,
  /** What was sent without proof and belongs to another account already. */
  skipped_identifiers: Type.Optional(Type.Array(OneOf(['phone', 'email']))),
});
export type SignupAnswer = Static<typeof SignupAnswer>;

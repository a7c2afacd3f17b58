import Type, { type Static } from 'typebox';
import { OneOf, Time } from '../fields.ts';

export const Channel = OneOf(['whatsapp', 'email']);
export type Channel = Static<typeof Channel>;

/** Of answers about a message: nobody gets it, it only lies in the inbox of whoever runs the server. */
export const Kept = { is_kept: Type.Optional(Type.Boolean()) };

const Phone = Type.Optional(Type.String({ maxLength: 40 }));
const Email = Type.Optional(Type.String({ maxLength: 254 }));

/** How a person proves a number or an address: a typed code, or the token of a message that they sent. */
export const CodeProof = Type.Object({
  otp_code: Type.Optional(Type.String({ maxLength: 20 })),
  /** "token.secret" where the server gave a secret along with the token. */
  otp_token: Type.Optional(Type.String({ maxLength: 200 })),
});
export type CodeProof = Static<typeof CodeProof>;

/** What every request for a code may say beside its receiver. */
export const CodeWishes = Type.Object({
  locale: Type.Optional(Type.String({ maxLength: 20 })),
  /** Binds a token to the device that asked for it. */
  holds_secret: Type.Optional(Type.Boolean()),
});
export type CodeWishes = Static<typeof CodeWishes>;

export const OtpPurpose = OneOf(['signup', 'login', 'reset']);
export type OtpPurpose = Static<typeof OtpPurpose>;

export const OtpRequest = Type.Object({
  purpose: OtpPurpose,
  phone: Phone,
  email: Email,
  /** The second step of a sign-in, instead of a number or an address. */
  gate_token: Type.Optional(Type.String({ maxLength: 200 })),
  /** With a phone number and "email": the code goes to the address of the account that the number names. */
  channel: Type.Optional(Channel),
  ...CodeWishes.properties,
});
export type OtpRequest = Static<typeof OtpRequest>;

export const OtpChallenge = Type.Object({
  /** "send": type the code that arrives. "reverse": send the prepared message, then redeem the token. */
  mode: OneOf(['send', 'reverse']),
  channel: Channel,
  /** Where the code went, or which number has to write; "" where that would tell too much. */
  masked: Type.String(),
  expires_at: Time,
  token: Type.Optional(Type.String()),
  holder_secret: Type.Optional(Type.String()),
  /** Opens WhatsApp with the message that has to be sent. */
  wa_url: Type.Optional(Type.String()),
  /** Where a code can go, once the password was right; elsewhere it would tell too much. */
  channels: Type.Optional(Type.Array(Channel)),
  /** Never told of the address behind a number: it would tell who has an account. */
  delivery_failed: Type.Optional(Type.Boolean()),
  ...Kept,
  /** The code itself, from development servers only. */
  dev_code: Type.Optional(Type.String()),
});
export type OtpChallenge = Static<typeof OtpChallenge>;

export const OtpVerify = Type.Object({
  purpose: OneOf(['signup']),
  email: Type.String({ maxLength: 254 }),
  code: Type.String({ maxLength: 20 }),
});
export type OtpVerify = Static<typeof OtpVerify>;

export const EmailProof = Type.Object({ email_proof: Type.String() });
export type EmailProof = Static<typeof EmailProof>;

/** The holder's secret goes into the header `X-OTP-Holder-Secret`. */
export const OtpStatusQuery = Type.Object({ token: Type.String({ maxLength: 200 }), phone: Phone });

export const OtpStatus = Type.Object({
  status: OneOf(['pending', 'verified', 'consumed', 'wrong_sender', 'expired']),
});
export type OtpStatus = Static<typeof OtpStatus>;

import Type, { type Static } from 'typebox';
import { IdOf, OneOf } from '../fields.ts';
import { Me } from './me.ts';
import { CodeProof, CodeWishes, OtpChallenge } from './otp.ts';

export const IdentifierKind = OneOf(['email', 'phone']);
export type IdentifierKind = Static<typeof IdentifierKind>;

/** Asks for the proof of a number or an address that the account has already. */
export const VerifyIdentifier = Type.Object({ channel: IdentifierKind, ...CodeWishes.properties });
export type VerifyIdentifier = Static<typeof VerifyIdentifier>;

export const ConfirmIdentifier = Type.Object({ channel: IdentifierKind, ...CodeProof.properties });
export type ConfirmIdentifier = Static<typeof ConfirmIdentifier>;

export const IdentifierConfirmed = Type.Object({ identifier_status: Me.properties.identifier_status });
export type IdentifierConfirmed = Static<typeof IdentifierConfirmed>;

/** A new number or address for the account; it counts once its owner has confirmed it. */
export const IdentifierChange = Type.Object({
  channel: IdentifierKind,
  value: Type.String({ maxLength: 254 }),
  current_password: Type.Optional(Type.String({ maxLength: 200 })),
  ...CodeWishes.properties,
});
export type IdentifierChange = Static<typeof IdentifierChange>;

export const IdentifierChangeStarted = Type.Object({
  change_id: IdOf('identifier_changes'),
  ...OtpChallenge.properties,
});
export type IdentifierChangeStarted = Static<typeof IdentifierChangeStarted>;

export const IdentifierChanged = Type.Object({
  ...IdentifierConfirmed.properties,
  /** Every other session has ended; this one goes on with the `X-Session-Token` of the answer. */
  session_kept: Type.Boolean(),
});
export type IdentifierChanged = Static<typeof IdentifierChanged>;

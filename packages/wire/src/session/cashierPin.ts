import Type, { type Static } from 'typebox';
import { EventId, IdOf } from '../fields.ts';
import { CodeProof } from './otp.ts';

const Pin = Type.String({ maxLength: 20 });

/** One's own PIN, proven by one of: nothing while none is set, the current PIN, the password, a code. */
export const OwnPinChange = Type.Object({
  new_pin: Pin,
  current_pin: Type.Optional(Pin),
  current_password: Type.Optional(Type.String({ maxLength: 200 })),
  ...CodeProof.properties,
  client_event_id: Type.Optional(EventId),
  /** Whose PIN it is, when a queue delivers the change under someone else's sign-in. */
  actor_user_id: Type.Optional(IdOf('users')),
  actor_authenticated_offline: Type.Optional(Type.Boolean()),
});
export type OwnPinChange = Static<typeof OwnPinChange>;

/** Another person's PIN; needs the right to reset PINs, or an approval in `X-Manager-Override`. */
export const PinReset = Type.Object({
  new_pin: Pin,
  client_event_id: Type.Optional(EventId),
  /** Queued resets name who did and who approved them. Both are claims: only the bearer's own right counts. */
  actor_user_id: Type.Optional(IdOf('users')),
  manager_override_user_id: Type.Optional(IdOf('users')),
  actor_authenticated_offline: Type.Optional(Type.Boolean()),
});
export type PinReset = Static<typeof PinReset>;

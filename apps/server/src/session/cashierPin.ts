/*
 * Sets the cashier PIN in three ways: a person changes their own, an account holder asks for a
 * code to do so, and a manager resets someone else's. Slow work happens in `prepare`, where proofs
 * are checked and the new PIN is hashed; the handlers then write through `setPin`. A code
 * requested at the verify route is later spent by the change route, so both use the purpose 'pin'
 * and the number from `ownPhone`.
 */
import { PIN_LENGTH } from '@meradin/domain/access/pinLength';
import { OwnPinChange, PinReset } from '@meradin/wire/session/cashierPin';
import { CodeWishes, OtpChallenge } from '@meradin/wire/session/otp';
import { recordAudit } from '../core/audit.ts';
import type { PersonCall } from '../core/call.ts';
import { callerIn } from '../core/caller.ts';
import { accounts, passwords, pinMark, pins, users } from '../core/identity.ts';
import { keepNewest, noteWord } from '../core/newestWord.ts';
import { refuse } from '../core/refusal.ts';
import { answeredBefore, keepAnswer } from '../core/repeats.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { allowManaging } from '../team/staffRules.ts';
import { contactIn, knowsPassword, opensWith } from './accounts.ts';
import { authorOf } from './approvals.ts';
import { checkCode, issueCode, type Proof, useProof } from './codes.ts';
import type { Contact } from './contacts.ts';
import { provePin } from './provePin.ts';

const OWN_PIN = '/v1/me/cashier-pin';

export const cashierPinRoutes = resource('cashier_pin', (route) => {
  // A person's route, since passwords and codes belong to no business. So it has to know repeats by itself.
  route.person.post(
    OWN_PIN,
    {
      who: { signedIn: 'It is their own, and the old one proves it.' },
      fromQueue: 'setup',
      body: OwnPinChange,
      prepare: async (call) => {
        const { store, person, body, hasher } = call;
        const { user, tenantId } = callerIn(store, person);
        const db = store.business(tenantId);
        // Asked before any proof: once the first try has changed the PIN, the same request sent
        // again carries a `current_pin` that no longer fits and would be refused. The result then
        // has no `userId`, which tells the handler to do nothing.
        if (isRepeat(db, body)) return { db };
        checkNewPin(body.new_pin);
        // `actor_user_id` wins over whoever is signed in, so a shared sign-in can deliver another
        // person's change. `proveOwnPin` is told whether the two are the same person.
        const userId = body.actor_user_id ?? user?.id ?? refuse(403, 'person_required');
        const proof = await proveOwnPin(call, db, userId, userId === user?.id);
        return { db, userId, proof, hash: await hasher.pin.hash(body.new_pin) };
      },
    },
    (call) => {
      const { body, ready } = call;
      const { db, userId, proof, hash } = ready;
      // The repeat is looked up again because the same request may have been handled while this
      // one was waiting for its proof and hash.
      if (!userId || isRepeat(db, body)) return;
      // Only a code leaves a proof to use up; after a PIN or a password `proof` is undefined.
      if (proof) useProof(call, proof);
      setPin(db, userId, hash);
      noteWord({ db, saidAt: call.now }, 'PIN', userId);
      const { claims } = call.person;
      if (claims.kind === 'staff' && claims.sub === userId) {
        // The old one ended with the old PIN, but whoever changed it goes on working.
        const { iat: _made, exp: _ends, ...same } = claims;
        // `pinMark` has to run after `setPin`, so that the token carries the mark of the new PIN.
        // The old `iat` and `exp` are dropped so that they aren't copied into the new token.
        call.setHeader('X-Staff-Token', call.signBearer({ ...same, pin: pinMark(db, userId) }).token);
      }
      // Kept last, once the change is made. Without a `client_event_id` nothing is kept, and
      // sending the request again counts as a new change.
      if (body.client_event_id) keepAnswer(db, body.client_event_id, OWN_PIN, null);
    },
  );

  route.person.post(
    '/v1/me/cashier-pin/verify',
    {
      who: { account: 'The code goes to the account’s own number.' },
      body: CodeWishes,
      answer: OtpChallenge,
      prepare: async (call) =>
        issueCode(call, { purpose: 'pin', contact: ownPhone(call), wishes: call.body }),
    },
    ({ ready }) => ready,
  );

  route.post(
    '/v1/users/:user_id/cashier-pin/reset',
    {
      who: { asks: 'staff.pin.reset' },
      fromQueue: 'setup',
      body: PinReset,
      prepare: ({ body, hasher }) => {
        checkNewPin(body.new_pin);
        return hasher.pin.hash(body.new_pin);
      },
    },
    (call) => {
      const { db, params, user, body, ready: hash } = call;
      // One's own PIN has to go through the change route, which asks for proof.
      if (params.user_id === user.id) refuse(400, 'cannot_reset_own_pin');
      const target = db.find(users, params.user_id) ?? refuse(404, 'user_not_found');
      const actor = authorOf(call, body.actor_user_id);
      // Refuses before anything is written. If somebody else had to approve, their id goes into
      // the audit record below.
      const approval = allowManaging(call, target, 'staff.pin.reset');
      keepNewest(call, 'PIN', target.id);
      setPin(db, target.id, hash);
      // The actor may be someone other than the person signed in; `is_unproven` marks that case.
      recordAudit(db, {
        event_type: 'pin_reset',
        actor_user_id: actor.id,
        approver_user_id: approval?.approver.id,
        is_unproven: actor.id !== user.id,
        payload_summary: target.display_name,
        details: { user_id: target.id },
      });
    },
  );
});

const isRepeat = (db: Db, { client_event_id: id }: OwnPinChange) =>
  id !== undefined && answeredBefore(db, id, OWN_PIN) !== undefined;

/** Refuses what can't be a PIN. */
export function checkNewPin(pin: string): void {
  // An empty string passes this test and is left to the length check. "12a" is refused here,
  // whatever its length.
  if (!/^\d*$/.test(pin)) refuse(400, 'pin_must_be_digits');
  if (pin.length !== PIN_LENGTH) refuse(400, 'pin_invalid_length');
}

/**
 * The user's id is also the id of the row, so each person has one PIN at most. It takes a finished
 * hash: callers run `checkNewPin` on the plain PIN first.
 */
export function setPin(db: Db, userId: string, hash: string): void {
  db.put(pins, { id: userId, hash });
}

/** Makes sure that it is the person's own PIN that changes, whoever's sign-in delivers the change. */
async function proveOwnPin(
  call: PersonCall & { body: OwnPinChange },
  db: Db,
  userId: string,
  isCaller: boolean,
): Promise<Proof | undefined> {
  const { store, person, body } = call;
  const { current_pin, new_pin, current_password, otp_code, otp_token } = body;
  const provedBy = (pin: string) =>
    provePin(call, { db, userId, pin }, undefined, () => refuse(401, 'current_pin_wrong'));

  // If the change is for someone other than the caller, only their current PIN will do, since a
  // password or code would prove the caller instead. A missing PIN is tried as an empty one. When
  // several proofs are sent, the current PIN is the one that counts.
  if (current_pin !== undefined || !isCaller) {
    await provedBy(current_pin ?? '');
    if (current_pin === new_pin) refuse(400, 'pin_same_as_current');
  } else if (current_password !== undefined) {
    // A staff sign-in without an account ends in the same refusal as an account without a
    // password.
    const account = person.accountId ? store.server.find(accounts, person.accountId) : undefined;
    if (!account || !store.server.find(passwords, account.id)) refuse(422, 'no_password_set');
    const isRight = await knowsPassword(call, { account, name: account.id, password: current_password });
    if (!isRight) refuse(401, 'invalid_current_password');
  } else if (otp_code || otp_token) {
    // Only looks at the code. The proof is returned so that the handler can use it up together
    // with the change.
    return checkCode(call, { purpose: 'pin', contact: ownPhone(call) }, body);
  } else if (db.find(pins, userId)) {
    // A first PIN whose answer got lost comes again; any other would need the current one.
    await provedBy(new_pin);
  }
  return undefined;
}

/** The number that may reset the PIN of whoever is signed in with their account. */
function ownPhone({ store, person }: PersonCall): Contact {
  // Only in claims of the kind 'account' is `sub` the id of an account, which the next line relies
  // on.
  if (person.claims.kind !== 'account') refuse(403, 'full_sign_in_required');
  const account = store.server.get(accounts, person.claims.sub);
  const phone = contactIn(account, 'phone') ?? refuse(422, 'phone_missing');
  return opensWith(account, 'phone') ? phone : refuse(422, 'phone_unproven');
}

/*
 * Lets a signed-in account prove the number or address it has, or replace it with a new one. Both
 * take two steps: a code is sent, then confirmed. A replacement waits in `identifier_changes` in
 * between, and the account stays untouched until the code is shown. Confirming uses up the code
 * first, then writes to the account, and a replaced contact raises `session_version`, which ends
 * the other sessions.
 */
import { Id, IdOf, Time } from '@meradin/wire/fields';
import {
  ConfirmIdentifier,
  IdentifierChange,
  IdentifierChanged,
  IdentifierChangeStarted,
  IdentifierConfirmed,
  IdentifierKind,
  VerifyIdentifier,
} from '@meradin/wire/session/identifiers';
import { CodeProof, OtpChallenge } from '@meradin/wire/session/otp';
import Type from 'typebox';
import type { PersonCall } from '../core/call.ts';
import { accounts, passwords } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { serverTable } from '../core/store/table.ts';
import { type AccountRow, contactIn, giveProven, knowsPassword, verifiedAt } from './accounts.ts';
import { checkCode, issueCode, minutesAfter, useProof } from './codes.ts';
import { type Contact, contactOf } from './contacts.ts';
import { identifierStatus } from './me.ts';

/**
 * Longer than the 10 minutes that a code lasts, so the code runs out before the change does.
 */
const CHANGE_MINUTES = 30;

/** New numbers and addresses that nobody has confirmed yet. */
const changes = serverTable(
  'identifier_changes',
  Type.Object({
    id: Id,
    account_id: IdOf('accounts'),
    kind: IdentifierKind,
    value: Type.String(),
    expires_at: Time,
  }),
  { indexes: [['account_id']] },
);

const OWN_CONTACT = { signedIn: 'A code that reaches them proves whose contact it is.' };

export const identifierRoutes = resource('identifiers', (route) => {
  route.person.post(
    '/v1/auth/verify-identifier/request',
    {
      who: OWN_CONTACT,
      body: VerifyIdentifier,
      answer: OtpChallenge,
      prepare: async (call) => {
        const contact = unprovenOf(call, call.body.channel);
        return issueCode(call, { purpose: 'verify', contact, wishes: call.body });
      },
    },
    ({ ready }) => ready,
  );

  route.person.post(
    '/v1/auth/verify-identifier/confirm',
    {
      who: OWN_CONTACT,
      body: ConfirmIdentifier,
      answer: IdentifierConfirmed,
      prepare: async (call) =>
        checkCode(call, { purpose: 'verify', contact: unprovenOf(call, call.body.channel) }, call.body),
    },
    (call) => {
      const { store, now, ready: proof } = call;
      // `checkCode` only looked at the code in `prepare`. Using it up comes first, so a code that
      // was spent in the meantime is refused before the account changes.
      useProof(call, proof);
      return statusOf(call, giveProven(store, accountOf(call).id, proof, now));
    },
  );

  route.person.post(
    '/v1/account/identifier-changes',
    {
      who: OWN_CONTACT,
      body: IdentifierChange,
      answer: IdentifierChangeStarted,
      // The code is issued last, so no message goes out and no attempt is counted against the
      // contact until the password has been found right.
      prepare: async (call) => {
        const { store, body } = call;
        const account = accountOf(call);
        const contact = contactOf(body.channel, body.value);
        // Compares the normalised form, so a different spelling such as extra spaces or capitals
        // in an address doesn't pass as a change.
        if (contactIn(account, body.channel)?.value === contact.value) refuse(422, 'identifier_unchanged');
        if (!store.server.find(passwords, account.id)) refuse(422, 'no_password_set');
        const password = body.current_password ?? refuse(403, 'reauth_required');
        if (!(await knowsPassword(call, { account, name: account.id, password }))) {
          refuse(401, 'invalid_current_password');
        }
        const challenge = await issueCode(call, { purpose: purposeOf(account), contact, wishes: body });
        return { contact, challenge };
      },
    },
    (call) => {
      const { store, now, ready } = call;
      const { id } = accountOf(call);
      // An account has one open change at a time. Confirming an earlier one by its id then gives
      // 'change_cancelled'.
      for (const old of store.server.list(changes, { account_id: id })) store.server.remove(changes, old.id);
      const change = store.server.insert(changes, {
        account_id: id,
        ...ready.contact,
        expires_at: minutesAfter(now, CHANGE_MINUTES),
      });
      return { change_id: change.id, ...ready.challenge };
    },
  );

  route.person.post(
    '/v1/account/identifier-changes/:change_id/confirm',
    {
      who: OWN_CONTACT,
      body: CodeProof,
      answer: IdentifierChanged,
      prepare: async (call) => {
        const { store, params, body, now } = call;
        const account = accountOf(call);
        const change = store.server.find(changes, params.change_id);
        // A change that doesn't exist, belongs to another account or has expired gets the same
        // answer. For a missing one, `account_id` is undefined and so never equals the account's
        // id. The times are ISO strings, which sort in order of time.
        if (change?.account_id !== account.id || change.expires_at <= now) refuse(422, 'change_cancelled');
        // The stored change has a `kind` and a `value`, so it serves as the contact that the code
        // must prove and that the handler passes on to `giveProven`.
        return checkCode(call, { purpose: purposeOf(account), contact: change }, body);
      },
    },
    (call) => {
      const { store, params, ready: proof, now, person, signBearer, setHeader } = call;
      useProof(call, proof);
      store.server.remove(changes, params.change_id);
      // Read before `giveProven` writes the new contact, since `isReplaced` below asks what the
      // account had until now.
      const before = accountOf(call);
      const { id, session_version } = giveProven(store, before.id, proof, now);
      // Whoever got in with the old number or address is out. One that is added replaces none.
      const isReplaced = contactIn(before, proof.contact.kind) !== null;
      // Sessions are bound to this number: going from 3 to 4 ends those signed for 3.
      const account = store.server.update(accounts, id, {
        session_version: isReplaced ? session_version + 1 : session_version,
      });
      const { claims } = person;
      if (claims.kind !== 'account') return { ...statusOf(call, account), session_kept: false };
      const { kind, sub, session } = claims;
      // Signed with the version just stored and the same session id, so the caller stays signed
      // in. Without this header they would be put out along with the others.
      const { token } = signBearer({ kind, sub, session, version: account.session_version });
      setHeader('X-Session-Token', token);
      return { ...statusOf(call, account), session_kept: true };
    },
  );
});

/**
 * Ties a code to one account, so that a code sent to the same address for another account's change
 * proves nothing here. Asking and confirming must both use it.
 */
const purposeOf = ({ id }: AccountRow) => `change of ${id}`;

const accountOf = ({ store, person }: PersonCall): AccountRow =>
  store.server.get(accounts, person.accountId ?? refuse(403, 'merchant_account_required'));

/**
 * Used for both asking and confirming, so a contact that got verified in between is refused at the
 * second step too.
 */
function unprovenOf(call: PersonCall, kind: IdentifierKind): Contact {
  const account = accountOf(call);
  if (verifiedAt(account, kind, call.sender)) refuse(422, 'identifier_already_verified');
  return contactIn(account, kind) ?? refuse(422, 'identifier_missing');
}

/**
 * Not the `statusOf` of codes.ts, which tells how far a token is; this one tells which contacts of
 * an account are verified.
 */
const statusOf = ({ sender }: PersonCall, account: AccountRow): IdentifierConfirmed => ({
  identifier_status: {
    email: identifierStatus(account.email, verifiedAt(account, 'email', sender)),
    phone: identifierStatus(account.phone_e164, verifiedAt(account, 'phone', sender)),
  },
});

import { businessTypeFits } from '@meradin/domain/outlet/businessType';
import { outletZoneOf } from '@meradin/domain/outlet/timeZone';
import { isShopVertical } from '@meradin/domain/outlet/vertical';
import { EventId, IdOf } from '@meradin/wire/fields';
import { SignupAnswer, SignupRequest } from '@meradin/wire/session/signup';
import Type from 'typebox';
import type { OpenCall } from '../core/call.ts';
import { accounts } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { serverTable } from '../core/store/table.ts';
import { roundingOfType } from '../outlet/chooseType.ts';
import { openBusiness } from '../outlet/openBusiness.ts';
import { neighboursEatAt } from '../outlet/typeSetups.ts';
import { alsoTake } from '../payment/paymentMethods.ts';
import {
  type AccountRow,
  giveProven,
  hashOfNew,
  holderOf,
  knowsPassword,
  makeFree,
  setPassword,
  signIn,
} from './accounts.ts';
import { checkCode, type Proof, proofOfKey, useProof } from './codes.ts';
import { type Contact, contactOf } from './contacts.ts';

/** Which account each request made: its answer may have got lost, and nobody wants a second business. */
const signups = serverTable('signups', Type.Object({ id: EventId, account_id: IdOf('accounts') }));

type Asked = OpenCall & { body: SignupRequest };

export const signupRoutes = resource('signup', (route) => {
  route.open.post(
    '/v1/auth/signup',
    {
      who: { anyone: 'New owners have no sign-in yet.' },
      body: SignupRequest,
      answer: SignupAnswer,
      prepare: async (call) => {
        const made = await madeBefore(call);
        if (made) return { made };
        const { business_type: type, first_tenant_outlet_vertical: vertical } = call.body;
        if (type && !businessTypeFits(type, vertical)) refuse(422, 'vertical_mismatch');
        const contacts = contactsOf(call.body);
        const proofs = proofsOf(call, contacts);
        const { owner_password: password } = call.body;
        return { contacts, proofs, passwordHash: password ? await hashOfNew(call, password) : null };
      },
    },
    (call): SignupAnswer => {
      const { store, body, ready, now } = call;
      if (ready.made) return signIn(call, ready.made);

      const { contacts, proofs, passwordHash } = ready;
      const isProven = (contact: Contact) => proofs.some((proof) => proof.contact.kind === contact.kind);
      for (const proof of proofs) {
        useProof(call, proof);
        makeFree(store, proof.contact);
      }
      const skipped = contacts.filter((contact) => !isProven(contact) && holderOf(store, contact));
      const keptValue = (kind: Contact['kind']) =>
        contacts.find((contact) => contact.kind === kind && !skipped.includes(contact))?.value ?? null;

      const ownerName = body.owner_display_name.trim();
      const name = body.first_tenant_display_name.trim() || body.business_display_name.trim() || ownerName;
      const { owner, db, outlet } = openBusiness(store, {
        name,
        legalName: body.first_tenant_legal_name.trim() || body.business_legal_name.trim(),
        outlet: {
          name,
          vertical: body.first_tenant_outlet_vertical,
          ...(body.business_type && { business_type: body.business_type }),
          ...roundingOfType(body.business_type),
          timezone: outletZoneOf(body.timezone),
        },
        owner: { name: ownerName || name, email: keptValue('email'), phone: keptValue('phone') },
      });
      // Neighbours pay at the end of the month, in any shop, too.
      if (isShopVertical(outlet.vertical) || neighboursEatAt(body.business_type)) {
        alsoTake(db, outlet.id, 'tab');
      }
      let account = store.server.get(accounts, owner.id);
      const typed = (['email', 'phone'] as const).filter(keptValue);
      account = store.server.update(accounts, account.id, { unreached: typed });
      if (passwordHash) account = setPassword(store, account, passwordHash);
      for (const proof of proofs) account = giveProven(store, account.id, proof, now);
      if (body.client_request_id) {
        store.server.insert(signups, { id: body.client_request_id, account_id: account.id });
      }
      return { ...signIn(call, account, body.locale), skipped_identifiers: skipped.map(({ kind }) => kind) };
    },
  );
});

/** The account of the same request, for whoever knows its password. */
async function madeBefore(call: Asked): Promise<AccountRow | undefined> {
  const { store, body } = call;
  const before = body.client_request_id && store.server.find(signups, body.client_request_id);
  if (!before) return undefined;
  const account = store.server.find(accounts, before.account_id);
  const isTheirs = await knowsPassword(call, {
    account,
    name: before.account_id,
    password: body.owner_password,
  });
  return isTheirs && account ? account : refuse(422, 'identifier_in_use');
}

const contactsOf = ({ owner_email, phone }: SignupRequest): Contact[] => [
  ...(owner_email.trim() ? [contactOf('email', owner_email)] : []),
  ...(phone.trim() ? [contactOf('phone', phone)] : []),
];

/** At least one contact has to be proven. Without any proof nothing tells whether an account exists. */
function proofsOf(call: Asked, contacts: Contact[]): Proof[] {
  const { email_proof, otp_code, otp_token } = call.body;
  if (!email_proof && !otp_code && !otp_token) refuse(422, 'verification_required');
  const proofs: Proof[] = [];
  if (email_proof) {
    const proof = proofOfKey(call, 'signup', email_proof);
    const isTheirs = contacts.some(({ value }) => value === proof?.contact.value);
    proofs.push(proof && isTheirs ? proof : refuse(401, 'email_proof_invalid'));
  }
  if (otp_code || otp_token) {
    const phone = contacts.find(({ kind }) => kind === 'phone') ?? refuse(422, 'phone_required');
    proofs.push(checkCode(call, { purpose: 'signup', contact: phone }, { otp_code, otp_token }));
  }
  return proofs;
}

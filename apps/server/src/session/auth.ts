import { AuthPolicy, Login, LoginAnswer, PinLogin, StaffSession } from '@meradin/wire/session/auth';
import type { OpenCall, PersonCall } from '../core/call.ts';
import { devices, pinMark, tenants, users } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { worksAt } from '../core/rights.ts';
import { lastHeard } from '../core/tillsHeard.ts';
import {
  type AccountRow,
  contactIn,
  giveProven,
  holderOf,
  isProven,
  knowsPassword,
  opensWith,
  signIn,
} from './accounts.ts';
import { checkCodeOfStranger, type Proof, useProof } from './codes.ts';
import { type Contact, readContact } from './contacts.ts';
import { provePin } from './provePin.ts';
import { openGate } from './signInGate.ts';

const SIGNING_IN = { anyone: 'This is how people sign in.' };

export const authRoutes = resource('auth', (route) => {
  route.open.get('/v1/auth/policy', { who: SIGNING_IN, answer: AuthPolicy }, ({ sender, settings }) => ({
    otp_required_signup: true,
    otp_required_password_reset: true,
    min_cashier_version: settings.minApp,
    recommended_cashier_version: settings.recommendedApp,
    password_login: true,
    whatsapp_down: sender.whatsApp === 'down',
  }));

  route.open.post(
    '/v1/auth/login',
    { who: SIGNING_IN, body: Login, answer: LoginAnswer, prepare: proveLogin },
    (call): LoginAnswer => {
      const { account, contact, proof, wantsCode } = call.ready;
      const { locale } = call.body;
      if (wantsCode) return openGate(call, account, contact);
      if (!proof) return signIn(call, account, locale);
      useProof(call, proof);
      // A second step may have gone elsewhere than to what they signed in with.
      if (call.body.password) return signIn(call, account, locale);
      return signIn(call, giveProven(call.store, account.id, proof, call.now), locale);
    },
  );

  route.person.post(
    '/v1/auth/pin',
    {
      who: { till: 'A PIN alone is soon guessed: it opens only a till of the business.' },
      body: PinLogin,
      answer: StaffSession,
      secretAnswer: true,
      prepare: (call) => {
        const { db, till } = tillOf(call);
        const { user_id: userId, pin } = call.body;
        return provePin(call, { db, userId, pin }, (person) => worksAt(person, till.outlet_id));
      },
    },
    (call) => {
      const { ready: user, signBearer, now } = call;
      const { db, till, tenantId } = tillOf(call);
      if (db.get(tenants, tenantId).suspended_at) refuse(403, 'business_suspended');
      db.update(users, user.id, { last_login_at: now });
      const app_version = lastHeard(tenantId, till.id)?.version ?? till.app_version;
      const { people } = till;
      db.update(devices, till.id, {
        last_user_id: user.id,
        last_seen_at: now,
        app_version,
        ...(people && !people.includes(user.id) && { people: [...people, user.id] }),
      });
      const about = { pin: pinMark(db, user.id), device: till.id };
      return {
        ...signBearer({ kind: 'staff', sub: user.id, tenant: tenantId, outlet: till.outlet_id, ...about }),
        staff_name: user.display_name,
        // An administrator stands at the till as the owner.
        role: user.role === 'admin' ? 'owner' : user.role,
      };
    },
  );
});

/** As it stands now: it may have been taken away while the PIN was checked. */
function tillOf({ store, person }: PersonCall) {
  const tenantId = person.tenantId!;
  const db = store.business(tenantId);
  const till = db.get(devices, person.device!.id);
  if (till.removed_at) refuse(403, 'device_revoked');
  if (till.device_kind !== 'cashier') refuse(403, 'wrong_bearer');
  return { db, till, tenantId };
}

interface SignIn {
  /** What they signed in with. */
  contact: Contact;
  account: AccountRow;
  proof?: Proof;
  /** The password was right, and the server wants a code as well. */
  wantsCode?: boolean;
}

/** Finds out whose sign-in it is, by a password, a code, or a code after the password. */
async function proveLogin(call: OpenCall & { body: Login }): Promise<SignIn> {
  const { store, body, settings } = call;
  const { email, phone, password, otp_code, otp_token } = body;
  const contact =
    (email ? readContact('email', email) : readContact('phone', phone ?? '')) ??
    refuse(401, 'invalid_credentials');
  if (!password) return proveByCode(call, contact);

  const account = holderOf(store, contact);
  const isRight = await knowsPassword(call, { account, name: contact.value, password });
  if (!account || !isRight) refuse(401, 'invalid_credentials');
  if (contact.kind === 'phone' && !isProven(account, 'phone')) refuse(403, 'phone_not_verified');
  if (!settings.codeAfterPassword) return { contact, account };
  if (!otp_code && !otp_token) return { contact, account, wantsCode: true };
  return { contact, account, proof: checkCodeOfStranger(call, { purpose: 'second_step', contact }, body) };
}

function proveByCode(call: OpenCall & { body: Login }, contact: Contact): SignIn {
  const { store, body } = call;
  if (!body.otp_code && !body.otp_token) refuse(401, 'invalid_credentials');
  const isByEmail = body.otp_via === 'email';
  const purpose = isByEmail ? 'login_by_email' : 'login';
  const proof = checkCodeOfStranger(call, { purpose, contact }, body);
  // Only whoever has proven a number may learn whether it has an account.
  const account = holderOf(store, contact);
  if (!account) {
    const isOfStaff = store.locate(users, {
      [contact.kind === 'phone' ? 'phone_e164' : 'email']: contact.value,
    });
    return isOfStaff.length > 0 ? refuse(403, 'staff_identifier_unproven') : refuse(404, 'no_account');
  }
  const reached = isByEmail ? contactIn(account, 'email') : contact;
  if (!reached || !opensWith(account, reached.kind)) refuse(403, 'identifier_unproven');
  return { contact, account, proof: { ...proof, contact: reached } };
}

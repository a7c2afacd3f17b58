import { AuthPolicy, Login, LoginAnswer, PinLogin, StaffSession } from '@meradin/wire/session/auth';
import type { OpenCall } from '../core/call.ts';
import { devices, pinMark, tenants, users } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { worksAt } from '../core/rights.ts';
import type { Store } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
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
      if (wantsCode) return openGate(call, account, contact);
      if (!proof) return signIn(call, account);
      useProof(call, proof);
      // A second step may have gone elsewhere than to what they signed in with.
      if (call.body.password) return signIn(call, account);
      return signIn(call, giveProven(call.store, account.id, proof.contact, call.now));
    },
  );

  route.open.post(
    '/v1/auth/pin',
    {
      who: SIGNING_IN,
      body: PinLogin,
      answer: StaffSession,
      prepare: async (call) => {
        const { user_id: userId, outlet_id: outletId = '', pin } = call.body;
        const tenantId = businessOf(call.store, userId, outletId);
        const db = tenantId === undefined ? undefined : call.store.business(tenantId);
        const user = await provePin(
          call,
          { db, userId, pin },
          (person) => !outletId || worksAt(person, outletId),
        );
        return { user, tenantId: tenantId! };
      },
    },
    ({ store, body, ready: { user, tenantId }, signBearer, now }) => {
      const db = store.business(tenantId);
      if (db.get(tenants, tenantId).suspended_at) refuse(403, 'business_suspended');
      db.update(users, user.id, { last_login_at: now });
      const till = body.device_id ? db.find(devices, body.device_id) : undefined;
      if (till?.removed_at) refuse(403, 'device_revoked');
      if (till) db.update(devices, till.id, { last_user_id: user.id, last_seen_at: now });
      const about = { pin: pinMark(db, user.id), ...(till && { device: till.id }) };
      const outlet = body.outlet_id || user.outlet_ids[0] || null;
      return {
        ...signBearer({ kind: 'staff', sub: user.id, tenant: tenantId, outlet, ...about }),
        staff_name: user.display_name,
        // An administrator stands at the till as the owner.
        role: user.role === 'admin' ? 'owner' : user.role,
      };
    },
  );
});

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

/** An owner has the same id in each of their businesses; there the outlet decides. */
function businessOf(store: Store, userId: string, outletId: string): string | undefined {
  const candidates = store.locate(users, { id: userId });
  if (!outletId) return candidates.length === 1 ? candidates[0] : undefined;
  return store.locate(outlets, { id: outletId }).find((tenantId) => candidates.includes(tenantId));
}

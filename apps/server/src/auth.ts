import { randomUUID } from 'node:crypto';
import {
  type AccountKind,
  AccountSession,
  AuthPolicy,
  Login,
  PinLogin,
  StaffSession,
} from '@meradin/wire/auth';
import type { AttemptLimit } from './core/attempts.ts';
import type { OpenCall } from './core/call.ts';
import { accounts, passwords, tenants, users } from './core/identity.ts';
import { refuse } from './core/refusal.ts';
import { resource } from './core/resource.ts';
import type { Store } from './core/store.ts';
import { outlets } from './outlets.ts';
import { phoneOf } from './phone.ts';
import { provePin } from './provePin.ts';
import { worksAt } from './users.ts';

const PER_ACCOUNT: AttemptLimit = { burst: 10, burstSeconds: 300 };
const PER_ADDRESS: AttemptLimit = { burst: 50, burstSeconds: 300 };

export const authRoutes = resource('auth', (route) => {
  route.open.get('/v1/auth/policy', { answer: AuthPolicy }, () => ({
    otp_required_signup: true,
    otp_required_password_reset: true,
    min_cashier_version: '',
    recommended_cashier_version: '',
    password_login: true,
    whatsapp_down: false,
  }));

  route.open.post(
    '/v1/auth/login',
    { body: Login, answer: AccountSession, prepare: provePassword },
    ({ store, ready: account, signBearer }) => {
      const claims = { sub: account.id, session: randomUUID(), version: account.session_version };
      return {
        ...signBearer({ kind: 'account', ...claims }),
        user: {
          user_id: account.id,
          display_name: account.display_name,
          email: account.email ?? '',
          kind: kindOf(store, account.id),
        },
      };
    },
  );

  route.open.post(
    '/v1/auth/pin',
    {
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
      const outlet = body.outlet_id || user.outlet_ids[0] || null;
      return {
        ...signBearer({ kind: 'staff', sub: user.id, tenant: tenantId, outlet }),
        staff_name: user.display_name,
        // An administrator stands at the till as the owner.
        role: user.role === 'admin' ? 'owner' : user.role,
      };
    },
  );
});

async function provePassword({ store, body, hasher, countAttempt, address }: OpenCall & { body: Login }) {
  const email = body.email?.trim().toLowerCase();
  const phone = body.phone ? phoneOf(body.phone) : null;
  if (!email && !phone) refuse(401, 'invalid_credentials');
  const forgive = [
    countAttempt(`login ${email || phone}`, PER_ACCOUNT),
    countAttempt(`login from ${address}`, PER_ADDRESS),
  ];
  const account = store.server.first(accounts, email ? { email } : { phone_e164: phone });
  const isRight = await hasher.password.matches(
    body.password ?? '',
    account && store.server.find(passwords, account.id)?.hash,
  );
  if (!account || !isRight) refuse(401, 'invalid_credentials');
  for (const takeBack of forgive) takeBack();
  if (!email && !account.phone_verified_at) refuse(403, 'phone_not_verified');
  return account;
}

function kindOf(store: Store, accountId: string): AccountKind {
  const roles = store
    .locate(users, { account_id: accountId })
    .map((tenantId) => store.business(tenantId).first(users, { account_id: accountId })?.role);
  if (roles.includes('owner')) return 'business_owner';
  return roles.includes('admin') ? 'business_admin' : 'tenant_user';
}

/** An owner has the same id in each of their businesses; there the outlet decides. */
function businessOf(store: Store, userId: string, outletId: string): string | undefined {
  const candidates = store.locate(users, { id: userId });
  if (!outletId) return candidates.length === 1 ? candidates[0] : undefined;
  return store.locate(outlets, { id: outletId }).find((tenantId) => candidates.includes(tenantId));
}

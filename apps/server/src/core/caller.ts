import { type Bearer, isAgeing, isExpired, readBearer, type SignedClaims, signBearer } from './bearer.ts';
import {
  accounts,
  type DeviceRow,
  devices,
  pinMark,
  tenants,
  tillSignIns,
  type UserRow,
  users,
} from './identity.ts';
import { deviceClaims, ownDevice } from './ownDevice.ts';
import { refuse } from './refusal.ts';
import type { Store } from './store/store.ts';

/** 'account': signed in with a password or code. 'staff': with a PIN at a till. 'device': the device's own token. */
export type Who = SignedClaims['kind'];

/** Someone whose bearer is good, before any business is looked at. */
export interface Person {
  claims: SignedClaims;
  /** The one that calls with its own bearer. */
  device: DeviceRow | null;
  /** Missing for staff without an own sign-in, and for devices. */
  accountId: string | null;
  /** The businesses that the bearer opens. */
  tenantIds: string[];
  /** The one that the request names. Who has a single one needn't name it. */
  tenantId: string | null;
  /** A fresh bearer to take along with the answer. */
  renewed: Bearer | null;
}

/** Someone who acts in one business. */
export interface Caller {
  who: Who;
  tenantId: string;
  accountId: string | null;
  user: UserRow | null;
  device: DeviceRow | null;
  /** The account's sign-in that this bearer goes back to. */
  session: string | null;
}

type ClaimsOf<Kind> = Extract<SignedClaims, { kind: Kind }>;

const EXPIRED = {
  account: 'session_expired',
  staff: 'staff_session_expired',
  device: 'device_session_expired',
} as const;

export function personOf(store: Store, key: Buffer, authorization = '', wanted = ''): Person {
  const token = /^Bearer (.+)$/i.exec(authorization)?.[1] ?? refuse(401, 'sign_in_required');
  const claims = readBearer(key, token) ?? refuse(401, 'session_expired');
  if (isExpired(claims)) refuse(401, EXPIRED[claims.kind]);
  const tenantIds = claims.kind === 'account' ? tenantsOf(store, claims) : [claims.tenant];
  const device = claims.kind === 'device' ? ownDevice(store, claims) : null;
  if (claims.kind !== 'device' && isTakenAway(store, claims)) refuse(403, 'device_revoked');
  if (wanted && !tenantIds.includes(wanted)) refuse(403, 'tenant_forbidden');

  const { iat: _made, exp: _ends, ...same } = claims;
  return {
    claims,
    device,
    tenantIds,
    tenantId: wanted || (tenantIds.length === 1 ? tenantIds[0]! : null),
    accountId:
      claims.kind === 'account' ? claims.sub : claims.kind === 'staff' ? staffAccount(store, claims) : null,
    renewed:
      claims.kind !== 'staff' && isAgeing(claims)
        ? signBearer(key, device ? deviceClaims(device, tenantIds[0]!) : same)
        : null,
  };
}

export function callerIn(store: Store, person: Person): Caller {
  const { claims, accountId, device } = person;
  const tenantId = person.tenantId ?? refuse(400, 'tenant_required');
  const db = store.business(tenantId);
  if (db.get(tenants, tenantId).suspended_at) refuse(403, 'business_suspended');

  const caller = { who: claims.kind, tenantId, accountId, session: null, user: null, device: null };
  if (device) {
    const now = new Date();
    if (now.getTime() - Date.parse(device.last_seen_at ?? device.paired_at) > 60_000) {
      db.update(devices, device.id, { last_seen_at: now.toISOString() });
    }
    return { ...caller, device };
  }
  const user =
    claims.kind === 'account' ? db.first(users, { account_id: claims.sub }) : db.find(users, claims.sub);
  if (!user || user.archived_at) refuse(403, 'user_archived');
  return { ...caller, user, session: claims.kind === 'account' ? claims.session : null };
}

/** Whoever took a till away meant it: it serves nobody any more until an account signs in there anew. */
const isTakenAway = (store: Store, claims: ClaimsOf<'account' | 'staff'>): boolean =>
  claims.kind === 'account'
    ? // By any of the account's businesses: whoever stole a tablet would go on in the next one.
      store.locate(tillSignIns, { session: claims.session, is_barred: true }).length > 0
    : Boolean(claims.device && store.business(claims.tenant).find(devices, claims.device)?.removed_at);

function tenantsOf(store: Store, { sub, version }: ClaimsOf<'account'>): string[] {
  const account = store.server.find(accounts, sub);
  if (account?.session_version !== version) refuse(401, 'session_expired');
  return store.locate(users, { account_id: sub });
}

function staffAccount(store: Store, { sub, tenant, pin }: ClaimsOf<'staff'>): string | null {
  const db = store.business(tenant);
  const user = db.find(users, sub);
  if (!user || user.archived_at) refuse(403, 'user_archived');
  if (pin !== undefined && pin !== pinMark(db, sub)) refuse(401, 'staff_session_expired');
  return user.account_id;
}

import { type Bearer, isAgeing, isExpired, readBearer, type SignedClaims, signBearer } from './bearer.ts';
import { accounts, type DeviceRow, devices, tenants, type UserRow, users } from './identity.ts';
import { refuse } from './refusal.ts';
import type { Store } from './store.ts';

/** 'account': signed in with a password or code. 'staff': with a PIN at a till. 'device': the device's own token. */
export type Who = SignedClaims['kind'];

/** Someone whose bearer is good, before any business is looked at. */
export interface Person {
  claims: SignedClaims;
  /** Missing for staff without an own sign-in, and for devices. */
  accountId: string | null;
  /** The businesses that the bearer opens. */
  tenantIds: string[];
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
  /** The outlet that the bearer was made for. */
  outletId: string | null;
  /** The account's sign-in that this bearer goes back to. */
  session: string | null;
}

const EXPIRED = {
  account: 'session_expired',
  staff: 'staff_session_expired',
  device: 'device_session_expired',
} as const;

export function personOf(store: Store, key: Buffer, authorization: string | undefined): Person {
  const token = /^Bearer (.+)$/i.exec(authorization ?? '')?.[1];
  if (!token) refuse(401, 'sign_in_required');
  const claims = readBearer(key, token) ?? refuse(401, 'session_expired');
  if (isExpired(claims)) refuse(401, EXPIRED[claims.kind]);

  if (claims.kind === 'account') {
    const account = store.server.find(accounts, claims.sub);
    if (account?.session_version !== claims.version) refuse(401, 'session_expired');
  }
  const { iat: _made, exp: _ends, ...same } = claims;
  const renewed = claims.kind !== 'staff' && isAgeing(claims) ? signBearer(key, same) : null;
  return claims.kind === 'account'
    ? { claims, renewed, accountId: claims.sub, tenantIds: store.locate(users, { account_id: claims.sub }) }
    : { claims, renewed, accountId: staffAccount(store, claims), tenantIds: [claims.tenant] };
}

/** `wanted` is the business that the request names; only an account that has a single one may leave it out. */
export function callerIn(store: Store, person: Person, wanted: string | undefined): Caller {
  const { claims, accountId, tenantIds } = person;
  const tenantId = wanted ?? (tenantIds.length === 1 ? tenantIds[0]! : refuse(400, 'tenant_required'));
  if (!tenantIds.includes(tenantId)) refuse(403, 'tenant_forbidden');
  const db = store.business(tenantId);
  if (db.get(tenants, tenantId).suspended_at) refuse(403, 'business_suspended');

  const caller = { who: claims.kind, tenantId, accountId, session: null, user: null, device: null };
  if (claims.kind === 'device') {
    const device = db.find(devices, claims.sub);
    if (!device || device.removed_at) refuse(403, 'device_revoked');
    return { ...caller, device, outletId: device.outlet_id };
  }
  const user =
    claims.kind === 'account' ? db.first(users, { account_id: claims.sub }) : db.find(users, claims.sub);
  if (!user || user.archived_at) refuse(403, 'user_archived');
  return claims.kind === 'account'
    ? { ...caller, user, outletId: null, session: claims.session }
    : { ...caller, user, outletId: claims.outlet };
}

function staffAccount(store: Store, claims: SignedClaims): string | null {
  if (claims.kind !== 'staff') return null;
  const user = store.business(claims.tenant).find(users, claims.sub);
  if (!user || user.archived_at) refuse(403, 'user_archived');
  return user.account_id;
}

import { randomUUID } from 'node:crypto';
import { type AccountKind, type AccountSession, PASSWORD_MIN_LENGTH } from '@meradin/wire/session/auth';
import type { AttemptLimit } from '../core/attempts.ts';
import type { Call } from '../core/call.ts';
import { accounts, passwords, users } from '../core/identity.ts';
import { isDoubtful } from '../core/reach.ts';
import { refuse } from '../core/refusal.ts';
import type { Sender } from '../core/sender.ts';
import type { Store } from '../core/store/store.ts';
import type { RowOf } from '../core/store/table.ts';
import { type Contact, channelOf, type Proven } from './contacts.ts';

export type AccountRow = RowOf<typeof accounts>;

const FIELDS = {
  email: { value: 'email', provenAt: 'email_verified_at' },
  phone: { value: 'phone_e164', provenAt: 'phone_verified_at' },
} as const;

export const contactIn = (account: AccountRow, kind: Contact['kind']): Contact | null => {
  const value = account[FIELDS[kind].value];
  return value ? { kind, value } : null;
};

export const isProven = (account: AccountRow, kind: Contact['kind']): boolean =>
  account[FIELDS[kind].provenAt] !== null;

/** When a contact was proven, as far as anybody may write there. */
export const verifiedAt = (account: AccountRow, kind: Contact['kind'], sender: Sender): string | null =>
  isDoubtful(account, kind, sender) ? null : account[FIELDS[kind].provenAt];

/** The account that has a contact, proven or not. */
export const holderOf = (store: Store, { kind, value }: Contact): AccountRow | undefined =>
  store.server.first(accounts, { [FIELDS[kind].value]: value });

/**
 * Whether a contact may open an account. Anyone can write someone else's number on their own account, so an
 * unproven one opens nothing, except where there is no proven one to ask.
 */
export const opensWith = (account: AccountRow, kind: Contact['kind']): boolean =>
  isProven(account, kind) || !(isProven(account, 'email') || isProven(account, 'phone'));

/** Where a code for the account can go: not by what isn't connected, unless there is nothing else to name. */
export function receiversOf(account: AccountRow, { ways }: Sender): Contact[] {
  const all = (['phone', 'email'] as const).flatMap((kind) =>
    opensWith(account, kind) ? (contactIn(account, kind) ?? []) : [],
  );
  const reached = all.filter((contact) => ways.includes(channelOf(contact)));
  return reached.length > 0 ? reached : all;
}

/** Gives an account a contact whose owner has just proven it. */
export function giveProven(
  store: Store,
  accountId: string,
  { contact: { kind, value }, wasSent }: Proven,
  now: string,
): AccountRow {
  const account = store.server.get(accounts, accountId);
  const { unreached = [] } = account;
  const others = unreached.filter((each) => each !== kind);
  if (account[FIELDS[kind].value] === value && isProven(account, kind)) {
    const isNews = wasSent && others.length < unreached.length;
    return isNews ? store.server.update(accounts, accountId, { unreached: others }) : account;
  }
  makeFree(store, { kind, value }, accountId);
  const updated = store.server.update(accounts, accountId, {
    [FIELDS[kind].value]: value,
    [FIELDS[kind].provenAt]: now,
    unreached: wasSent ? others : [...others, kind],
  });
  copyContact(store, accountId, kind, value);
  return updated;
}

/**
 * Takes a proven contact from an account that only claimed it, or that works nowhere any more: who sold their business
 * opens the next one with the same number. Refuses when it is that account's own.
 */
export function makeFree(store: Store, contact: Contact, exceptFor?: string): void {
  const holder = holderOf(store, contact);
  if (!holder || holder.id === exceptFor) return;
  const works = store.locate(users, { account_id: holder.id, archived_at: null }).length > 0;
  if (works && opensWith(holder, contact.kind)) refuse(422, 'identifier_in_use');
  const { value, provenAt } = FIELDS[contact.kind];
  store.server.update(accounts, holder.id, { [value]: null, [provenAt]: null });
  copyContact(store, holder.id, contact.kind, null);
}

/** The people lists of the businesses show the same contact as the account. */
function copyContact(store: Store, accountId: string, kind: Contact['kind'], value: string | null): void {
  for (const tenantId of store.locate(users, { account_id: accountId })) {
    const db = store.business(tenantId);
    const user = db.first(users, { account_id: accountId })!;
    db.update(users, user.id, { [FIELDS[kind].value]: value });
  }
}

/** A new sign-in of the account, from a device in that language. */
export function signIn(
  { store, signBearer }: Call & { store: Store },
  account: AccountRow,
  locale = account.locale,
): AccountSession {
  if (locale !== account.locale) store.server.update(accounts, account.id, { locale: locale! });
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
}

function kindOf(store: Store, accountId: string): AccountKind {
  const roles = store
    .locate(users, { account_id: accountId })
    .map((tenantId) => store.business(tenantId).first(users, { account_id: accountId })?.role);
  if (roles.includes('owner')) return 'business_owner';
  return roles.includes('admin') ? 'business_admin' : 'tenant_user';
}

const PER_ACCOUNT: AttemptLimit = { burst: 10, burstSeconds: 300 };
const PER_ADDRESS: AttemptLimit = { burst: 50, burstSeconds: 300 };

/**
 * Whether it is the account's password, at the same pace when there is no account. `name` is what the tries are
 * counted for. Call it in `prepare`.
 */
export async function knowsPassword(
  call: Call & { store: Store },
  { account, name, password }: { account: AccountRow | undefined; name: string; password: string },
): Promise<boolean> {
  // The address first: once it is shut, its guesses at ever new names leave no rows behind.
  const forgive = [
    call.countAttempt(`login from ${call.address}`, PER_ADDRESS),
    call.countAttempt(`login ${name}`, PER_ACCOUNT),
  ];
  const hash = account && call.store.server.find(passwords, account.id)?.hash;
  const isRight = await call.hasher.password.matches(password, hash);
  if (isRight) for (const takeBack of forgive) takeBack();
  return isRight;
}

/** The hash of a new password; refuses a short one. */
export function hashOfNew({ hasher }: Call, password: string): Promise<string> {
  if (password.length < PASSWORD_MIN_LENGTH)
    refuse(422, 'password_too_short', { details: { min: PASSWORD_MIN_LENGTH } });
  return hasher.password.hash(password);
}

/** Sets the password and ends every session: whoever knew the old one is out. */
export function setPassword(store: Store, { id, session_version }: AccountRow, hash: string): AccountRow {
  if (store.server.find(passwords, id)) store.server.update(passwords, id, { hash });
  else store.server.insert(passwords, { id, hash });
  return store.server.update(accounts, id, { session_version: session_version + 1 });
}

import { createHash } from 'node:crypto';
import { Device } from '@meradin/wire/device/devices';
import { Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import { Tenant } from '@meradin/wire/outlet/tenant';
import { IdentifierKind } from '@meradin/wire/session/identifiers';
import { Role } from '@meradin/wire/team/users';
import Type from 'typebox';
import type { Db } from './store/store.ts';
import { type RowOf, serverTable, table } from './store/table.ts';

/** One row for each business, whose id is also the `tenant_id` of everything that belongs to it. */
export const tenants = table(
  'tenants',
  Type.Object({
    ...Type.Omit(Tenant, ['business_type', 'server_url']).properties,
    /** For trying things out: it has made-up guests, and reaches nobody outside. */
    is_sample: Type.Optional(Type.Boolean()),
  }),
  {
    remembers: 'tills',
    steps: {
      'samples are known by the address of whoever opened them': `UPDATE tenants SET is_sample = 1
        WHERE EXISTS (SELECT 1 FROM users JOIN accounts ON accounts.id = users.account_id
          WHERE users.tenant_id = tenants.tenant_id AND users.id = accounts.id AND accounts.email LIKE '%.test')`,
    },
  },
);

/** Someone's own sign-in with a phone number or an e-mail address, the same for all their businesses. */
export const accounts = serverTable(
  'accounts',
  Type.Object({
    id: Id,
    display_name: Type.String(),
    email: Nullable(Type.String()),
    phone_e164: Nullable(Type.String()),
    email_verified_at: Nullable(Time),
    phone_verified_at: Nullable(Time),
    /** Those where no message has ever been read: they were only typed, or proven by the inbox. */
    unreached: Type.Optional(Type.Array(IdentifierKind)),
    /** In which they read what the server writes to them by itself; that of the device with which they came in. */
    locale: Type.Optional(Type.String()),
    /** Raising it ends every session of the account. */
    session_version: Type.Integer(),
    created_at: Time,
  }),
  {
    unique: [['email'], ['phone_e164']],
    steps: {
      'codes only went to the inbox': `UPDATE accounts SET unreached = '["email","phone"]'
        WHERE email IS NULL OR email NOT LIKE '%.test'`,
    },
  },
);

/** A person of one business, with a role there. Whoever can also sign in without a till has an account. */
export const users = table(
  'users',
  Type.Object({
    id: Id,
    account_id: Nullable(IdOf('accounts')),
    display_name: Type.String(),
    email: Nullable(Type.String()),
    phone_e164: Nullable(Type.String()),
    role: Role,
    /** Those before, the oldest first: what a queue brings is judged by the one that somebody had then. */
    earlier_roles: Type.Optional(Type.Array(Type.Object({ role: Role, until: Time }))),
    /** None: every outlet. */
    outlet_ids: Type.Array(IdOf('outlets')),
    created_at: Time,
    last_login_at: Nullable(Time),
    archived_at: Nullable(Time),
  }),
  {
    unique: [['account_id']],
    lookups: [['account_id'], ['id']],
    steps: {
      'owners work at every outlet': "UPDATE users SET outlet_ids = '[]' WHERE role IN ('owner', 'admin')",
    },
  },
);
export type UserRow = RowOf<typeof users>;

/** Somebody with the role that they had at a time. */
export function personAt(person: UserRow, at: string): UserRow {
  const then = person.earlier_roles?.find(({ until }) => at < until);
  return then ? { ...person, role: then.role } : person;
}

/** What changes with somebody's role. */
export const newRole = ({ role, earlier_roles = [] }: UserRow, next: UserRow['role'], now: string) =>
  role === next ? {} : { role: next, earlier_roles: [...earlier_roles, { role, until: now }] };

export const devices = table(
  'devices',
  Type.Object({
    ...Device.properties,
    install_id: Nullable(Type.String({ names: null })),
    last_processed_seq: Type.Integer(),
    /** It said so when it was paired. */
    print_capable: Type.Optional(Type.Boolean()),
    /** When it last asked for kitchen tickets to print. */
    print_claimed_at: Nullable(Time),
    /** A till that has no paper for them: what it printed is read on its screen. */
    prints_on_screen: Type.Optional(Type.Boolean()),
    /** Those of which it asked then, "" for the main kitchen; missing for all. */
    print_stations: Type.Optional(Type.Array(Type.String())),
    /** Nothing that it brings out of its queue is older. */
    first_paired_at: Nullable(Time),
    removed_at: Nullable(Time),
    /** Who came in with a PIN there last. */
    last_user_id: Nullable(IdOf('users')),
    /** All who have signed in there; unknown for those that were paired before anybody kept this. */
    people: Nullable(Type.Array(IdOf('users'))),
    /** Of its program at that time. */
    app_version: Type.Optional(Type.String()),
    /** When it last asked for anything, to some minutes. */
    heard_at: Type.Optional(Time),
    /** Of a customer display: the till that made its code. */
    beside_id: Type.Optional(IdOf('devices')),
    /** When it had no connection lately. */
    silences: Type.Optional(Type.Array(Type.Object({ from: Time, until: Time }))),
    /** When it last said that no sale waits in its queue, to some minutes. */
    emptied_at: Type.Optional(Time),
    /** The last time that its queue couldn't come through. */
    waited: Type.Optional(Type.Object({ from: Time, until: Time })),
  }),
  {
    indexes: [['install_id']],
    steps: {
      'sign-ins have a table of their own': `INSERT INTO till_sign_ins
        (tenant_id, id, device_id, session, is_barred)
        SELECT tenant_id, id || ' ' || coalesce(barred_session, paired_by_session), id,
          coalesce(barred_session, paired_by_session), barred_session IS NOT NULL
        FROM devices WHERE coalesce(barred_session, paired_by_session) IS NOT NULL`,
      'a display stands beside the only counter of its outlet': `UPDATE devices SET beside_id =
        (SELECT CASE WHEN count(*) = 1 THEN max(till.id) END FROM devices till
          WHERE till.tenant_id = devices.tenant_id AND till.outlet_id = devices.outlet_id
            AND till.device_kind = 'cashier' AND till.removed_at IS NULL AND till.form_factor IS NOT 'phone')
        WHERE device_kind = 'cfd' AND beside_id IS NULL AND removed_at IS NULL`,
    },
  },
);
export type DeviceRow = RowOf<typeof devices>;

/** The sessions of accounts that were signed in at a till: when someone else takes it off the list, they end. */
export const tillSignIns = table(
  'till_sign_ins',
  Type.Object({
    id: Type.String(),
    device_id: IdOf('devices'),
    session: Type.String(),
    is_barred: Type.Boolean(),
  }),
  { indexes: [['device_id']], lookups: [['session', 'is_barred']] },
);

// Hashes stand apart from the rows that travel, so that no answer can carry one by accident.
const Hash = Type.Object({ id: Id, hash: Type.String() });
/** By account id. */
export const passwords = serverTable('passwords', Hash);
/** By user id. */
export const pins = table('pins', Hash);

/** Tells a person's PIN from the one before, and nothing about either. */
export function pinMark(db: Db, userId: string): string {
  const { hash = '' } = db.find(pins, userId) ?? {};
  return createHash('sha256').update(hash).digest('base64url').slice(0, 12);
}

import { randomBytes, randomInt } from 'node:crypto';
import type { Role } from '@meradin/wire/team/users';
import { accounts, passwords, pins, users } from '../core/identity.ts';
import type { Services } from '../core/services.ts';
import { openBusiness } from '../outlet/openBusiness.ts';
import { addPastDays } from './pastDays.ts';
import { samples } from './samples.ts';

const OWNER = { name: 'Hendra Wijaya', email: 'hendra@kopiserambi.test' };

const STAFF: [name: string, role: Role][] = [
  ['Rani Puspita', 'cashier'],
  ['Dimas Aryo', 'cashier'],
  ['Sari Lestari', 'waiter'],
  ['Bagus Wicaksono', 'waiter'],
  ['Nur Aini', 'cashier'],
  ['Yohanes Tobing', 'kitchen'],
  ['Maya Anggraini', 'manager'],
  ['Putri Maharani', 'waiter'],
  ['Fajar Nugroho', 'kitchen'],
];

/** The secrets of the sample business, which exist nowhere else in the clear. */
export interface SampleSignIns {
  email: string;
  password: string;
  people: { name: string; role: Role; pin: string }[];
}

/**
 * The café that a new data file begins with; an older one is left alone. `keep` gets the only copy of the secrets:
 * when it fails, there is no business either.
 */
export async function openSampleBusiness(
  { store, hasher }: Services,
  keep: (signIns: SampleSignIns) => void,
  /** For how many days it has sold already. */
  { pastDays = 0 } = {},
): Promise<void> {
  if (store.server.first(accounts, {})) return;
  const password = randomBytes(9).toString('base64url');
  const people = [
    { name: OWNER.name, role: 'owner' as Role },
    ...STAFF.map(([name, role]) => ({ name, role })),
  ];
  const withPins = people.map((person) => ({ ...person, pin: `${randomInt(10_000)}`.padStart(4, '0') }));
  const hashes = await Promise.all(withPins.map(({ pin }) => hasher.pin.hash(pin)));
  const passwordHash = await hasher.password.hash(password);

  store.transaction(() => {
    const { db, outlet, owner } = openBusiness(store, {
      name: 'Kopi Serambi',
      owner: OWNER,
      outlet: {
        name: 'Tebet, Jakarta',
        vertical: 'fnb',
        business_type: 'cafe',
        address_line1: 'Jl. Tebet Raya 12, Jakarta Selatan',
        utc_offset_min: 420,
        timezone: 'Asia/Jakarta',
        opens_at: '08:00',
        closes_at: '22:00',
      },
    });
    store.server.insert(passwords, { id: owner.id, hash: passwordHash });
    for (const [i, { name, role }] of people.entries()) {
      const id =
        i === 0 ? owner.id : db.insert(users, { display_name: name, role, outlet_ids: [outlet.id] }).id;
      db.insert(pins, { id, hash: hashes[i]! });
    }
    const shop = { db, outlet, owner, now: new Date() };
    for (const add of samples) add(shop);
    addPastDays(shop, pastDays);
    keep({ email: OWNER.email, password, people: withPins });
  });
}

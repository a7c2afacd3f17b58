import { randomBytes, randomInt } from 'node:crypto';
import type { Role } from '@meradin/wire/team/users';
import { accounts, passwords, pins, tenants, users } from '../core/identity.ts';
import type { Services } from '../core/services.ts';
import { openBusiness } from '../outlet/openBusiness.ts';
import { cafe } from './cafe.ts';
import type { SampleBusiness } from './sampleBusiness.ts';
import { sampleBusinesses } from './sampleBusinesses.ts';

/** The secrets of a sample business, which exist nowhere else in the clear. */
export interface SampleSignIns {
  name: string;
  email: string;
  password: string;
  people: { name: string; role: Role; pin: string }[];
  toTry?: readonly string[] | undefined;
}

/**
 * What a new data file begins with; an older one is left alone. `keep` gets the only copy of the secrets: when it
 * fails, there are no businesses either.
 */
export async function openSampleBusinesses(
  services: Services,
  keep: (signIns: SampleSignIns[]) => void,
): Promise<void> {
  const { store } = services;
  if (store.server.first(accounts, {})) return;
  const secrets = await Promise.all(sampleBusinesses.map((sample) => secretsFor(services, sample)));
  store.transaction(() => {
    keep(
      sampleBusinesses.map((sample, i) =>
        open(services, sample, secrets[i]!, [...sample.has, ...sample.happened]),
      ),
    );
  });
}

/** One of them on its first morning, before anything has happened there. */
export async function openSampleBusiness(
  services: Services,
  keep: (signIns: SampleSignIns) => void,
  sample: SampleBusiness = cafe,
): Promise<void> {
  const secrets = await secretsFor(services, sample);
  services.store.transaction(() => keep(open(services, sample, secrets, sample.has)));
}

type Secrets = Awaited<ReturnType<typeof secretsFor>>;

/** Hashing has to be waited for, which no transaction can do. */
async function secretsFor({ hasher }: Services, { owner, staff }: SampleBusiness) {
  const people = [
    { name: owner.name, role: 'owner' as Role },
    ...staff.map(([name, role]) => ({ name, role })),
  ].map((person) => ({ ...person, pin: `${randomInt(10_000)}`.padStart(4, '0') }));
  const password = randomBytes(9).toString('base64url');
  const passwordHash = await hasher.password.hash(password);
  return {
    people,
    password,
    passwordHash,
    pinHashes: await Promise.all(people.map(({ pin }) => hasher.pin.hash(pin))),
  };
}

function open(
  { store }: Services,
  sample: SampleBusiness,
  { people, password, passwordHash, pinHashes }: Secrets,
  adds: SampleBusiness['has'],
): SampleSignIns {
  const { name, owner: about } = sample;
  const { tenantId, db, outlet, owner } = openBusiness(store, {
    name,
    owner: about,
    outlet: sample.outlet,
    isSample: true,
  });
  db.update(tenants, tenantId, { onboarding_completed_at: new Date().toISOString() });
  store.server.insert(passwords, { id: owner.id, hash: passwordHash });
  store.server.update(accounts, owner.id, { email_verified_at: new Date().toISOString() });
  for (const [i, { name: display_name, role }] of people.entries()) {
    const id = i === 0 ? owner.id : db.insert(users, { display_name, role, outlet_ids: [outlet.id] }).id;
    db.insert(pins, { id, hash: pinHashes[i]! });
  }
  const shop = { db, outlet, owner, now: new Date() };
  for (const add of adds) add(shop);
  return { name, email: about.email, password, people, toTry: sample.toTry };
}

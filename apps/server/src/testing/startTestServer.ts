import { randomUUID } from 'node:crypto';
import type { AddressInfo } from 'node:net';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Role } from '@meradin/wire/team/users';
import { type Claims, signBearer } from '../core/bearer.ts';
import type { EventBus } from '../core/events.ts';
import type { Hasher } from '../core/hashing.ts';
import { devices, pins, type UserRow, users } from '../core/identity.ts';
import type { Db, Store } from '../core/store/store.ts';
import { ownPage } from '../core/thisMachine.ts';
import type { Timer } from '../core/timer.ts';
import { createServer, type ServerOptions } from '../createServer.ts';
import type { Messages } from '../device/connections.ts';
import type { MessageInbox } from '../device/inbox.ts';
import { openBusiness } from '../outlet/openBusiness.ts';
import type { SimulatedGateway } from '../payment/simulatedGateway.ts';
import { Client } from './client.ts';
import { facesByColour } from './facesByColour.ts';
import { addFaultSwitch, type FaultSwitch } from './faults.ts';

export interface TestServer extends FaultSwitch {
  url: string;
  store: Store;
  hasher: Hasher;
  /** What the server tells tills that listen. */
  events: EventBus;
  /** The address by which whoever runs the server opens one of their pages. */
  ownPage(path: string): string;
  /** Who brings messages, and when nothing is on its way any more. */
  messages: Messages;
  /** Codes and links that the server sent to people. */
  inbox: MessageInbox;
  /** Where guests pay by QRIS; `decide` says what happens there. */
  gateway: SimulatedGateway;
  /** `run` does what falls due by itself, at any time you like. */
  timer: Timer;
  /** A request of nobody. */
  nobody: Client;
  /** Whoever such a bearer belongs to. */
  client(claims: Claims, tenantId?: string): Client;
  /** As after a password. */
  signIn(accountId: string, tenantId?: string): Client;
  /** A sample, which tries everything and reaches nobody outside, unless it `isReal`. */
  business(about?: { name?: string; outlet?: Partial<Outlet>; isReal?: boolean }): Promise<TestBusiness>;
  close(): Promise<void>;
}

export interface TestBusiness {
  tenantId: string;
  /** Looks at and prepares what the business has, without a request. */
  db: Db;
  outlet: Outlet;
  /** Signed in with the account, as after a password. */
  owner: Client & { user: UserRow };
  /** The owner again, after a sign-in of its own. */
  ownerElsewhere(): Client;
  /** A new person of that role, signed in at the till with the PIN 1234. */
  staff(role: Role, about?: Partial<UserRow>): Promise<Client & { user: UserRow }>;
  device(kind?: 'cashier' | 'kds' | 'cfd'): Client & { deviceId: string };
}

/** The real server on a free port and an empty data file in memory. */
export async function startTestServer(
  options: Pick<
    ServerOptions,
    'dataDir' | 'resources' | 'jobs' | 'settings' | 'connections' | 'midtransAt' | 'faces'
  > = {},
): Promise<TestServer> {
  const { app, services, messages, inbox, gateway, timer, close } = createServer({
    faces: facesByColour,
    ...options,
    testing: true,
  });
  const faults = addFaultSwitch(app);
  await app.listen({ host: '127.0.0.1', port: 0 });
  // Whoever prepares a lot keeps this process busy for so long that its connections would be over.
  app.server.keepAliveTimeout = 0;
  const url = `http://127.0.0.1:${(app.server.address() as AddressInfo).port}`;
  const { store, keys, hasher } = services;

  const client = (claims: Claims, tenantId?: string) =>
    new Client(url, signBearer(keys.signing, claims).token, tenantId);
  const signIn = (sub: string, tenantId?: string) =>
    client({ kind: 'account', sub, session: randomUUID(), version: 1 }, tenantId);
  const business: TestServer['business'] = async ({ name = 'Kedai Uji', outlet, isReal = false } = {}) => {
    const opened = openBusiness(store, {
      name,
      outlet: { name: 'Tebet', vertical: 'fnb', ...outlet },
      owner: { name: 'Ibu Uji' },
      isSample: !isReal,
    });
    const { tenantId, db, owner } = opened;
    return {
      tenantId,
      db,
      outlet: opened.outlet,
      owner: Object.assign(signIn(owner.id, tenantId), { user: owner }),
      ownerElsewhere: () => signIn(owner.id, tenantId),
      async staff(role, about = {}) {
        const user = db.insert(users, {
          display_name: `Staf ${role}`,
          role,
          outlet_ids: [opened.outlet.id],
          ...about,
        });
        db.insert(pins, { id: user.id, hash: await hasher.pin.hash('1234') });
        const claims = { kind: 'staff', sub: user.id, tenant: tenantId, outlet: opened.outlet.id } as const;
        return Object.assign(client(claims, tenantId), { user });
      },
      device(kind = 'cashier') {
        const { id, outlet_id } = db.insert(devices, {
          outlet_id: opened.outlet.id,
          device_kind: kind,
          paired_at: new Date().toISOString(),
          last_processed_seq: 0,
        });
        const claims = { kind: 'device', sub: id, tenant: tenantId, outlet: outlet_id } as const;
        return Object.assign(client(claims, tenantId), { deviceId: id });
      },
    };
  };
  const { events } = services;
  return {
    url,
    store,
    hasher,
    events,
    messages,
    ownPage: (path) => url + ownPage(path),
    inbox,
    gateway,
    timer,
    ...faults,
    nobody: new Client(url),
    client,
    signIn,
    business,
    close,
  };
}

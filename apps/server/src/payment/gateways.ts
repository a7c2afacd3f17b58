import { type Connection, entriesOf } from '../core/connection.ts';
import type { Gateway } from '../core/gateway.ts';
import { tenants } from '../core/identity.ts';
import { firstBusiness, ownBusinesses } from '../core/ownBusinesses.ts';
import type { Db, Store } from '../core/store/store.ts';
import { MidtransGateway, type Outside } from './midtransGateway.ts';

interface Surroundings extends Outside {
  store: Store;
  /** For businesses that only try things out. */
  trial: Gateway;
}

/** Who takes the money of each business: what guests pay must never reach a stranger's account. */
export class Gateways implements Connection {
  /** By business; the one without a name is that of whoever was first. */
  private readonly accounts = new Map<string | undefined, MidtransGateway>();
  private readonly isReadable: boolean;
  /** What the start has found out. */
  private readonly knowsKey = new Map<MidtransGateway, boolean | undefined>();

  constructor(
    setting: string,
    private readonly around: Surroundings,
  ) {
    const entries = entriesOf(setting);
    const isOnce = new Set(entries.map(({ business }) => business)).size === entries.length;
    this.isReadable = isOnce && entries.every(({ value }) => /^[\w-]+$/.test(value));
    if (!this.isReadable) return;
    for (const { business, value } of entries)
      this.accounts.set(business, new MidtransGateway(value, around));
  }

  /** Nobody, where a business isn't connected: then it has no codes. */
  readonly of = (db: Db): Gateway | undefined =>
    db.get(tenants, db.tenantId!).is_sample ? this.around.trial : this.accountOf(db.tenantId!);

  async tell(): Promise<string[]> {
    if (!this.isReadable) return ['No QRIS by Midtrans: its setting is neither a key nor ID=KEY.'];
    const asked = [...this.accounts.values()].map(async (each) =>
      this.knowsKey.set(each, await each.knowsKey()),
    );
    await Promise.all(asked);
    const known = ownBusinesses(this.around.store).map(({ id }) => id);
    const strangers = [...this.accounts.keys()].filter((id) => id !== undefined && !known.includes(id));
    return strangers.map((id) => `No QRIS by Midtrans for ${id}: none of your businesses has this id.`);
  }

  tellOf(tenantId: string): string | undefined {
    const account = this.accountOf(tenantId);
    if (!account) return undefined;
    const knowsKey = this.knowsKey.get(account);
    if (knowsKey === false) return "no QRIS now: Midtrans doesn't know the key";
    const money = account.isTrial ? 'to try out, without real money' : 'with real money';
    return `QRIS by Midtrans, ${money}${knowsKey ? '' : " (it doesn't answer now)"}`;
  }

  private accountOf(tenantId: string): MidtransGateway | undefined {
    const own = this.accounts.get(tenantId);
    if (own || !this.accounts.has(undefined)) return own;
    return firstBusiness(this.around.store) === tenantId ? this.accounts.get(undefined) : undefined;
  }
}

import { builtInTier, type TierKey } from '@meradin/domain/customers/tiers';
import { MergeCustomer } from '@meradin/wire/customers/customers';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { allTables, fieldsNaming, type Table } from '../core/store/table.ts';
import type { TimedJob } from '../core/timer.ts';
import { changeMembership, layAgain, memberships, recountVisits } from '../membership/rows.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { changeLot, paketLots } from '../packs/rows.ts';
import { permit } from '../session/approvals.ts';
import { followNumber } from './followNumber.ts';
import { customers } from './rows.ts';

/** So long after, something may still have been written down for the other name. */
const LATE_DAYS = 30;

export const mergeCustomerRoutes = resource('customer_merges', (route) => {
  route.post(
    '/v1/customers/:customer_id/merge',
    { who: { asks: 'member.opening.create' }, body: MergeCustomer, tells: 'customers_changed' },
    (call) => {
      const { db, params, body, now, publish } = call;
      const from = db.get(customers, params.customer_id);
      permit(call, { capability: 'member.opening.create', subject: from.id });
      const into = db.get(customers, body.to_customer_id);
      // It was done by the first press: both names are one by now.
      if (from.id === into.id && db.first(customers, { merged_into: into.id })) return;
      if (from.id === into.id || from.archived_at || into.archived_at) refuse(422, 'customer_merge_invalid');
      const { phone, email, notes } = from;
      for (const one of [from, into]) followNumber(call, one, into.phone ?? phone);
      merge(call, from.id, into.id);
      // Whoever tells their former number is still found by it.
      const former = into.phone ? phone : null;
      db.update(customers, from.id, { phone: former, archived_at: now, merged_into: into.id });
      db.update(customers, into.id, {
        phone: into.phone ?? phone,
        email: into.email ?? email,
        tier: betterTier(into.tier, from.tier),
        notes: [into.notes, notes].filter(Boolean).join('\n').slice(0, 1000),
      });
      publish(null, { kind: 'members_changed' });
    },
  );
});

const LEVELS: readonly (string | null)[] = ['reguler', 'bronze', 'silver', 'gold'] satisfies TierKey[];

/** Whoever was more than an ordinary member stays it. Between "VIP" and gold nobody here can tell. */
function betterTier(into: string, from: string): string {
  const [own, other] = [into, from].map((tier) => LEVELS.indexOf(builtInTier(tier))) as [number, number];
  const isBetter = own === 0 ? other !== 0 : own > 0 && other > own;
  return isBetter ? from : into;
}

type OwnedRow = { id: string } & Record<string, string>;

/** Every column that names a customer, in the tables that can be asked quickly, or in all of them. */
const ownedColumns = (onlyIndexed: boolean): [table: Table<OwnedRow, 'business'>, column: string][] =>
  allTables()
    .filter(({ scope }) => scope === 'business')
    .flatMap((table) =>
      fieldsNaming('customers', table)
        .filter((name) => !onlyIndexed || table.options.indexes?.some(([first]) => first === name))
        .map((name): [Table<OwnedRow, 'business'>, string] => [table as Table<OwnedRow, 'business'>, name]),
    );

/** All that was one person's is the other one's. Answers whether there was anything. */
function merge(
  { db, now }: Pick<BusinessCall, 'db' | 'now'>,
  from: string,
  into: string,
  onlyIndexed = false,
): boolean {
  let moved = 0;
  for (const [table, column] of ownedColumns(onlyIndexed)) {
    for (const { id } of db.list(table, { [column]: from })) {
      db.update(table, id, { [column]: into });
      moved++;
    }
  }
  const { loyalty_points: points } = db.get(customers, from);
  if (moved === 0 && points === 0) return false;
  db.update(customers, from, { loyalty_points: 0 });
  db.update(customers, into, { loyalty_points: db.get(customers, into).loyalty_points + points });
  tellTills(db, into, now);
  return true;
}

/** They ask for what has a higher number than they know; and the periods of both follow each other now. */
function tellTills(db: Db, customer_id: string, now: string): void {
  for (const { id } of db.list(paketLots, { customer_id })) changeLot(db, id, {});
  const periods = db.list(memberships, { customer_id });
  for (const { id } of periods) changeMembership(db, id, {});
  if (!periods[0]) return;
  layAgain(db, customer_id, { today: businessDate(db.get(outlets, periods[0].outlet_id), now) });
  recountVisits(db, customer_id, now);
}

/**
 * Requests that name the other one mean this one (`nameOnePerson`). What a version before had written down for them
 * follows here.
 */
export const mergeLateSales: TimedJob = {
  name: 'sales for customers that were joined',
  run(call) {
    const { db, now, publish } = call;
    // Nobody minds an hour.
    if (new Date(now).getUTCMinutes() > 0) return;
    const since = new Date(Date.parse(now) - LATE_DAYS * 86_400_000).toISOString();
    const joined = db.where(customers, 'merged_into IS NOT NULL AND archived_at > :since', { since });
    const moved = joined.filter(({ id, merged_into }) => merge(call, id, merged_into!, true));
    if (moved.length > 0) publish(null, { kind: 'members_changed' });
  },
};

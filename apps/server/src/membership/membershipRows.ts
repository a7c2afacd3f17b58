import { addDays } from '@meradin/domain/schedule/businessDay';
import type { MembershipRow } from '@meradin/wire/membership/memberships';
import { lookUp } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import { customers } from '../customers/rows.ts';
import { businessDate } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { type MembershipRecord, memberships } from './rows.ts';

/** What ended longer ago is found on the server. */
const KEPT_DAYS = 90;
/** Of members of other outlets: so long somebody may still renew. */
const OTHERS_KEPT_DAYS = 14;

/** As tills read them, with the people whose they are. */
export function membershipRows(db: Db, rows: readonly MembershipRecord[]): MembershipRow[] {
  const customerOf = lookUp(db, customers, rows, ({ customer_id }) => customer_id);
  return rows.map(({ order_item_id: _line, ...row }) => {
    const customer = customerOf(row.customer_id);
    return {
      ...row,
      customer_name: customer?.name ?? '',
      customer_phone: customer?.phone ?? null,
      class_access: row.plan.class_access ?? 'none',
      class_item_ids: row.plan.class_items ?? [],
    };
  });
}

/** All who may come: a membership is good at each outlet, and can be renewed there. Its own ones stay known for longer. */
export function membersOfOutlet(db: Db, outletId: string, now: string, since = 0): MembershipRecord[] {
  const today = businessDate(db.get(outlets, outletId), now);
  return db.where(
    memberships,
    `seq > :since AND ends_on >= :oldest AND (ends_on >= :lately OR outlet_id = :outlet OR customer_id IN
       (SELECT customer_id FROM member_checkins WHERE outlet_id = :outlet AND at >= :oldest))
     ORDER BY seq`,
    {
      since,
      oldest: addDays(today, -KEPT_DAYS),
      lately: addDays(today, -OTHERS_KEPT_DAYS),
      outlet: outletId,
    },
  );
}

const MOST_FOUND = 50;

/** By name, phone or number, of the whole business. */
export function searchMemberships(db: Db, typed: string): MembershipRecord[] {
  const text = typed.trim().toLowerCase();
  if (!text) return [];
  const digits = text.replace(/\D/g, '').replace(/^(0|62)/, '');
  return db.where(
    memberships,
    `instr(lower(member_no), :text) > 0 OR customer_id IN (
       SELECT id FROM customers WHERE instr(lower(name), :text) > 0
         OR (length(:digits) >= 4 AND instr(COALESCE(phone, ''), :digits) > 0))
     ORDER BY ends_on DESC LIMIT :limit`,
    { text, digits, limit: MOST_FOUND },
  );
}

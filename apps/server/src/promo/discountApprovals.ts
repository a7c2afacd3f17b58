import { addAmounts } from '@meradin/domain/money/amounts';
import { discountLimitAmount, readDiscountLimit } from '@meradin/domain/promo/discountLimit';
import type { BillTerms } from '@meradin/wire/bills/bills';
import { Amount, Id, IdOf, Nullable, Time } from '@meradin/wire/fields';
import { DiscountApproval, KeepDiscountApproval } from '@meradin/wire/promo/discountApprovals';
import type { RefusalCode } from '@meradin/wire/refusalCodes';
import Type from 'typebox';
import type { OrderRow } from '../bills/rows.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { tenants } from '../core/identity.ts';
import { Refusal } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { type RowOf, table } from '../core/store/table.ts';
import { authorOf, permit } from '../session/approvals.ts';

/** What has no bill is paid on the same day. */
const DAY_MS = 86_400_000;

/**
 * Discounts above the staff's limit that somebody has agreed to. The PIN itself counts for minutes, but guests may
 * sit for hours, and whoever agreed may have gone home.
 */
export const discountApprovals = table(
  'discount_approvals',
  Type.Object({
    id: Id,
    outlet_id: IdOf('outlets'),
    /** Of a sale at the counter: the one that it was first used for, or all that was bought and ordered with it. */
    order_id: Nullable(IdOf('orders')),
    approver_user_id: IdOf('users'),
    amount: Amount,
    base: Amount,
    /**
     * From afar, an owner agrees to a sum. Whoever stands at the till reads a share of the bill, which may still grow.
     */
    is_sum: Type.Boolean(),
    /** Guests who pay separately take their parts of it along. */
    used: Amount,
    created_at: Time,
  }),
);
type Row = RowOf<typeof discountApprovals>;

export const discountApprovalRoutes = resource('discount_approvals', (route) => {
  route.post(
    '/v1/discount-approvals',
    { who: { asks: 'sales.discount.over_threshold' }, body: KeepDiscountApproval, answer: DiscountApproval },
    (call) => {
      const { body, user } = call;
      const approval = permit(call, {
        capability: 'sales.discount.over_threshold',
        // The PIN counts once: for this sum and no other.
        subject: body.client_event_id,
        token: body.override_token,
      });
      return keepApproval(call.db, { ...body, is_sum: false, approver: approval?.approver.id ?? user.id });
    },
  );
});

export function keepApproval(
  db: Db,
  given: Pick<Row, 'outlet_id' | 'amount' | 'base' | 'is_sum'> & {
    order_id?: string | null;
    approver: string;
  },
): DiscountApproval {
  const { outlet_id, order_id = null, amount, base, is_sum, approver } = given;
  const row = { outlet_id, order_id, amount, base, is_sum, used: 0, approver_user_id: approver };
  const { id } = db.insert(discountApprovals, row);
  return { discount_approval_id: id, approver_user_id: approver, amount, base };
}

/** From now on it counts for this bill alone; null where it can't. */
export function bindApproval(db: Db, order: OrderRow, id: string | undefined): string | null {
  const row = db.find(discountApprovals, id);
  const whole = order.visit_id ?? order.id;
  if (!row || row.outlet_id !== order.outlet_id || (row.order_id ?? whole) !== whole) return null;
  return db.update(discountApprovals, row.id, { order_id: whole }).id;
}

/** What was taken off a bill by hand, and what from. */
interface Reduced {
  order: OrderRow;
  amount: number;
  base: number;
}

/**
 * Two bills become one, and what somebody agreed to for one of them holds for its part. The other part counts as far as
 * it needed nobody.
 */
export function joinApprovals(db: Db, { id, outlet_id }: OrderRow, bills: readonly Reduced[]): string | null {
  const limit = readDiscountLimit(db.first(tenants, {}));
  const agreed = bills.map(({ order, amount, base }) => {
    const row = db.find(discountApprovals, order.discount_approval_id);
    if (!row) return { amount: Math.min(amount, discountLimitAmount(base, limit)), base };
    const now = row.is_sum ? row.amount - row.used : Math.ceil((row.amount * base) / Math.max(1, row.base));
    return { amount: now, base, row };
  });
  const rows = agreed.flatMap(({ row }) => row ?? []);
  const [first, ...others] = rows.sort((a, b) => b.amount - a.amount);
  if (!first) return null;
  return db.insert(discountApprovals, {
    outlet_id,
    order_id: id,
    approver_user_id: first.approver_user_id,
    amount: addAmounts(agreed.map(({ amount }) => amount)),
    base: addAmounts(agreed.map(({ base }) => base)),
    is_sum: [first, ...others].some(({ is_sum }) => is_sum),
    used: 0,
  }).id;
}

/** What was taken off a bill beyond what is left to whoever did. */
interface OverLimit {
  event_type: 'discount_over_limit' | 'price_below_menu';
  amount: number;
  base: number;
  /** So much more than was agreed to may be rounding. */
  slack: number;
  /** Whom the till names for it, and how they agreed. */
  approverId: string | undefined;
  proof: BillTerms['discount_approval'];
  about: string;
  /** What a till reads where nobody has agreed; else it reads what is missing. */
  refusal?: RefusalCode;
}

/** Somebody has to have agreed, and the owner reads who. Out of a queue, the guest has paid and gone. */
export function allowOverLimit(
  call: BusinessCall,
  order: OrderRow,
  { cashier_user_id, queued }: { cashier_user_id?: string | null; queued?: boolean },
  { event_type, amount, base, slack, approverId, proof, about, refusal }: OverLimit,
): void {
  const author = authorOf(call, cashier_user_id);
  const note = (approver_user_id: string | null, is_unproven: boolean) =>
    recordAudit(call.db, {
      event_type,
      order_id: order.id,
      actor_user_id: author.id,
      approver_user_id,
      is_unproven,
      payload_summary: about,
      details: { amount },
    });
  const kept = useApproval(call, order, proof?.discount_approval_id, { amount, base, slack });
  if (kept) {
    note(kept, false);
    return;
  }
  try {
    const approval = permit(call, {
      author,
      capability: 'sales.discount.over_threshold',
      subject: order.id,
      approverId,
      token: proof?.override_token,
      decidedOffline: proof?.offline,
      isWeighed: true,
    });
    note(approval?.approver.id ?? author.id, approval?.isProven === false);
  } catch (error) {
    if (!(error instanceof Refusal)) throw error;
    if (queued !== true) throw refusal ? new Refusal(422, refusal) : error;
    note(null, true);
  }
}

/** Who agreed to this discount of this bill, which they count for from now on; null where nobody did. */
function useApproval(
  { db, now, isFromQueue }: BusinessCall,
  order: OrderRow,
  id: string | undefined,
  { amount, base, slack }: { amount: number; base: number; slack: number },
): string | null {
  const row = db.find(discountApprovals, id);
  if (!row || row.outlet_id !== order.outlet_id) return null;
  // Guests who pay separately have a bill of their own, and so has each thing that is ordered ahead.
  const bill = order.split_from ?? order.visit_id ?? order.id;
  const isOld = !row.order_id && Date.parse(row.created_at) + DAY_MS < Date.parse(now);
  if ((row.order_id ?? bill) !== bill || (isOld && !isFromQueue)) return null;
  const isWithinSum = row.used + amount - slack <= row.amount;
  const isSameShare = (amount - slack) * row.base <= row.amount * base;
  // Of what is bought in one go, one thing may have more off than another: together it is what was agreed to.
  const isAgreed = order.visit_id ? isWithinSum : isSameShare && (isWithinSum || !row.is_sum);
  if (!isAgreed) return null;
  db.update(discountApprovals, row.id, { order_id: bill, used: row.used + amount });
  return row.approver_user_id;
}

/*
 * Decides whether a bill's discount stays within what the business leaves to its cashiers. What
 * was charged below the menu and what byHand finds are added up and held against the bill as it
 * would stand at menu prices. Within the limit the call returns, with an audit entry where prices
 * were lowered; above it, allowOverLimit gets the approver and the proof from the request.
 * Promotions have to be worked out beforehand, because byHand reads their units.
 */
import { isFixedCartLine, lineGross } from '@meradin/domain/bill/billLine';
import { addAmounts } from '@meradin/domain/money/amounts';
import { discountByHand } from '@meradin/domain/promo/discountByHand';
import { isOverDiscountLimit, ROUNDING_SLACK, readDiscountLimit } from '@meradin/domain/promo/discountLimit';
import type { BillTerms } from '@meradin/wire/bills/bills';
import type { OrderItemRow, OrderRow } from '../bills/rows.ts';
import type { PricedBill, WorkedOut } from '../bills/workedOut.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { tenants } from '../core/identity.ts';
import { getHeard } from '../core/then.ts';
import { authorOf } from '../session/approvals.ts';
import { allowOverLimit } from './discountApprovals.ts';
import { discountPresets } from './discountPresets.ts';
import { discountOfUnits, type GivenPromotions } from './givenPromotions.ts';
import { allowLowPrices } from './lowPrices.ts';

export interface DiscountedBill {
  lines: readonly OrderItemRow[];
  priced: PricedBill;
  worked: WorkedOut;
  given: GivenPromotions;
}

/** What a business doesn't leave to its cashiers needs somebody who may give it. The owner sees who that was. */
export function allowDiscount(
  call: BusinessCall,
  order: OrderRow,
  bill: DiscountedBill,
  body: BillTerms & { cashier_user_id?: string | null; queued?: boolean },
): void {
  const { db, tenantId } = call;
  const tenant = getHeard(db, tenants, tenantId);
  const limit = readDiscountLimit(tenant);
  // This can itself ask for approval and clears a line's proof once used, so it must run once per
  // bill. Lines approved there come back as 0 and don't count again below.
  const below = addAmounts(allowLowPrices(call, order, bill.lines, body));
  const open = bill.priced.facts.filter((line) => !isFixedCartLine(line));
  // The lowered part is added back: a line grossing 90,000 that is 10,000 below the menu gives a
  // base of 100,000 and an amount of 10,000.
  const base = addAmounts(open.map((line) => lineGross(line))) + below;
  // A tenant that has never set this counts as including presets.
  const amount = byHand(call, bill, body, tenant.manual_discount_includes_presets !== false) + below;
  const slack = limit === 'all' ? 0 : ROUNDING_SLACK;
  if (!isOverDiscountLimit(amount - slack, base, limit)) {
    if (below > ROUNDING_SLACK) {
      const actor_user_id = authorOf(call, body.cashier_user_id).id;
      const about = { order_id: order.id, actor_user_id, details: { amount: below } };
      recordAudit(db, { event_type: 'price_below_menu', ...about });
    }
    return;
  }

  allowOverLimit(call, order, body, {
    event_type: 'discount_over_limit',
    amount,
    base,
    slack,
    approverId: body.discount_approved_by_user_id,
    proof: body.discount_approval,
    about: body.manual_discount_reason ?? '',
    refusal: 'discount_limit_exceeded',
  });
}

/** Whatever no offer of the business explains, people have given, also where the till calls it something else. */
function byHand(
  { db }: BusinessCall,
  { priced, worked, given }: DiscountedBill,
  { manual_discount_preset_id }: BillTerms,
  includesPresets: boolean,
): number {
  const ofBill = {
    amount: worked.manualGross,
    of: worked.totals.discountBase,
    presetId: manual_discount_preset_id,
  };
  const presets = includesPresets ? [] : db.list(discountPresets, { archived_at: null });
  // For a queued bill that the server worked out differently, these are the units the till
  // declared, so the sum is what the guest really got.
  const promoted = discountOfUnits(given.units);
  const unexplained = includesPresets ? promoted : Math.max(0, promoted - given.confirmed);
  return discountByHand(priced.facts, ofBill, presets) + unexplained;
}

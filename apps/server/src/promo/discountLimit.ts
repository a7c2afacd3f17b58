import { isOverDiscountLimit, readDiscountLimit } from '@meradin/domain/promo/discountLimit';
import type { BillFigures, BillTerms } from '@meradin/wire/bills/bills';
import type { OrderItemRow, OrderRow } from '../bills/rows.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { tenants } from '../core/identity.ts';
import { Refusal, refuse } from '../core/refusal.ts';
import { authorOf, permit } from '../session/approvals.ts';
import { belowMenu } from './menuPrices.ts';

/**
 * The tills judge prices as guests see them, while bills come without their taxes. Where items are taxed
 * differently, the share moves by as much as the highest tax.
 */
const TAX_SLACK = 1.15;
/** Of rupiah that rounding moves. */
const ROUNDING_SLACK = 100;

/** What a business doesn't leave to its cashiers needs somebody who may give it. The owner sees who that was. */
export function allowDiscount(
  call: BusinessCall,
  order: OrderRow,
  lines: readonly OrderItemRow[],
  body: BillTerms & BillFigures & { cashier_user_id?: string | null; queued?: boolean },
): void {
  const { db, tenantId } = call;
  const limit = readDiscountLimit(db.get(tenants, tenantId));
  const { manual_discount_amount = 0, discount_approval, discount_approved_by_user_id } = body;
  const below = belowMenu(db, lines);
  // Whatever no promotion explains was given by hand, also where the till calls it something else.
  const amount = Math.max(manual_discount_amount, body.discount_total) + below;
  const slack = limit === 'all' ? 0 : ROUNDING_SLACK;
  if (!isOverDiscountLimit(amount - slack, (body.subtotal + below) * TAX_SLACK, limit)) {
    if (below > ROUNDING_SLACK) {
      const actor_user_id = authorOf(call, body.cashier_user_id).id;
      const about = { order_id: order.id, actor_user_id, details: { amount: below } };
      recordAudit(db, { event_type: 'price_below_menu', ...about });
    }
    return;
  }

  const author = authorOf(call, body.cashier_user_id);
  try {
    const approval = permit(call, author, {
      capability: 'sales.discount.over_threshold',
      subject: order.id,
      approverId: discount_approved_by_user_id,
      token: discount_approval?.override_token,
      decidedOffline: discount_approval?.offline,
    });
    note(approval?.approver.id ?? author.id, approval?.isProven === false);
  } catch (error) {
    if (!(error instanceof Refusal)) throw error;
    // Out of a queue, the guest has paid and gone.
    if (body.queued !== true) refuse(422, 'discount_limit_exceeded');
    note(null, true);
  }

  function note(approver_user_id: string | null, is_unproven: boolean): void {
    recordAudit(db, {
      event_type: 'discount_over_limit',
      order_id: order.id,
      actor_user_id: author.id,
      approver_user_id,
      is_unproven,
      payload_summary: body.manual_discount_reason ?? '',
      details: { amount },
    });
  }
}

import { type OrderItemRow, type OrderRow, orderItems } from '../bills/rows.ts';
import { items } from '../catalog/itemRows.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { Refusal } from '../core/refusal.ts';
import { lookUp } from '../core/store/lookUp.ts';
import { authorOf, permit } from '../session/approvals.ts';
import { useApproval } from './discountApprovals.ts';
import { belowMenu } from './menuPrices.ts';

interface Sender {
  cashier_user_id?: string | null;
  queued?: boolean;
  booking_id?: string | undefined;
}

/**
 * What costs “from” a price may be sold for less where somebody has agreed to it. Answers what else the lines cost less
 * than the menu says, each by itself: that is a discount.
 */
export function allowLowPrices(
  call: BusinessCall,
  order: OrderRow,
  lines: readonly OrderItemRow[],
  sender: Sender,
): number[] {
  const itemOf = lookUp(
    call.db,
    items,
    lines.map(({ item_id }) => item_id),
  );
  return belowMenu(call.db, lines, sender).map((below, at) => {
    const line = lines[at]!;
    // One was paid before; whether it really was is looked at with the package.
    if (line.paket_use) return Math.round(below - below / Math.max(1, line.quantity));
    if (below === 0 || !itemOf(line.item_id)?.price_is_minimum) return below;
    allow(call, order, line, below, sender);
    return 0;
  });
}

function allow(call: BusinessCall, order: OrderRow, line: OrderItemRow, below: number, sender: Sender): void {
  const { db } = call;
  const { min_price_approval: proof, min_price_approved_by } = line;
  const author = authorOf(call, sender.cashier_user_id);
  const base = line.unit_price_minor + below;
  const kept = useApproval(call, order, proof?.discount_approval_id, { amount: below, base, slack: 0 });
  let approverId: string | null = kept;
  let isProven = kept !== null;
  try {
    if (!kept) {
      const approval = permit(call, author, {
        capability: 'sales.discount.over_threshold',
        subject: order.id,
        approverId: min_price_approved_by,
        token: proof?.override_token,
        decidedOffline: proof?.offline,
        isWeighed: true,
      });
      approverId = approval?.approver.id ?? author.id;
      isProven = approval?.isProven !== false;
    }
  } catch (error) {
    // Out of a queue, the customer has paid and gone.
    if (!(error instanceof Refusal) || sender.queued !== true) throw error;
  }
  if (line.min_price_approval) db.update(orderItems, line.id, { min_price_approval: null });
  recordAudit(db, {
    event_type: 'price_below_menu',
    order_id: order.id,
    actor_user_id: author.id,
    approver_user_id: approverId,
    is_unproven: !isProven,
    payload_summary: line.name,
    details: { amount: below },
  });
}

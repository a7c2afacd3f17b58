import { randomUUID } from 'node:crypto';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { Db } from '../../core/store/store.ts';
import { grossOf, isStanding } from '../lines.ts';
import { type OrderItemRow, orderItems } from '../rows.ts';
import { divideLine } from './divideLine.ts';

/** Takes a line off its bill. What was taken off played time goes along, as much of it as of the time. */
export function takeTime(db: Db, line: OrderItemRow, to: string, take: () => void): void {
  const { order_id, rental_session_id, tax_rate_fixed } = line;
  const ofGame = (line_kind: 'time' | 'time_adjust') =>
    db
      .list(orderItems, { order_id, rental_session_id, tax_rate_fixed, line_kind })
      .filter((each) => isStanding(each) && !each.rental_detail?.['minimum']);
  const worth = () => addAmounts(ofGame('time').map(grossOf));
  if (line.line_kind !== 'time' || line.rental_detail?.['minimum']) {
    take();
    return;
  }
  const before = worth();
  take();
  const left = worth();
  if (left === before) return;
  for (const adjust of ofGame('time_adjust')) {
    if (left === 0) {
      db.update(orderItems, adjust.id, { order_id: to });
      continue;
    }
    const [taken, { id, ...kept }] = divideLine(adjust, [before - left, left]) as [
      OrderItemRow,
      OrderItemRow,
    ];
    db.update(orderItems, id, { ...kept, unit_price_minor: kept.line_subtotal });
    const unit_price_minor = taken.line_subtotal;
    db.insert(orderItems, { ...taken, id: randomUUID(), order_id: to, unit_price_minor });
  }
}

import { shortNota } from '@meradin/domain/titipan/notaNumber';
import { changeOrder } from '../bills/announce.ts';
import { quantityText, standingLines } from '../bills/lines.ts';
import { orders } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { freeStock } from '../stock/promised.ts';
import { changeState, titipanStates } from '../titipan/rows.ts';

/**
 * Fewer goods have come than was written down. What was kept for customers since then, and isn't on the shelf, has yet
 * to come: whoever was promised it last waits again. Answers who.
 */
export function waitAgain(
  call: BusinessCall,
  { outlet_id: outlet, received_at: since }: { outlet_id: string; received_at: string },
  /** What was free of each size before. */
  before: ReadonlyMap<string, number>,
): { wait_again?: string[] } {
  const { db, now } = call;
  const after = freeStock(db, outlet, [...before.keys()]);
  const missing = new Map(
    // Where more was kept than the books knew of, somebody had seen the goods.
    [...before].map(([size, free]) => [size, free < 0 ? 0 : -(after.get(size) ?? 0)]),
  );
  if ([...missing.values()].every((count) => count <= 0)) return {};
  const kept = db.where(
    titipanStates,
    `outlet_id = :outlet AND kind = 'preorder' AND status IN ('received', 'ready') AND goods_marked_at >= :since
      ORDER BY goods_marked_at DESC`,
    { outlet, since },
  );
  const wait_again = kept.flatMap((state) => {
    const [goods] = standingLines(db, state.id);
    const size = goods?.item_variant_id ?? '';
    const ready = Number(state.goods_ready_qty ?? 0);
    const less = Math.min(ready, missing.get(size) ?? 0);
    if (less <= 0) return [];
    missing.set(size, missing.get(size)! - less);
    changeState(db, state, now, {
      goods_ready_qty: quantityText(ready - less),
      goods_marked_at: now,
      goods_ready_at: null,
      ...(state.status === 'ready' && { status: 'received', status_changed_at: now }),
    });
    const { customer_name } = changeOrder(call, db.get(orders, state.id));
    return `${shortNota(state.nota_number)} ${customer_name ?? ''}`.trim();
  });
  return wait_again.length > 0 ? { wait_again } : {};
}

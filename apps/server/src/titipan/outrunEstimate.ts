import { addAmounts } from '@meradin/domain/money/amounts';
import type { EditTitipan } from '@meradin/wire/titipan/titipan';
import { grossOf } from '../bills/lines.ts';
import type { OrderItemRow, OrderRow } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { estimateState, titipanEstimates } from './estimateRows.ts';

/**
 * Another price has been typed while its customer is asked for one. What costs more now has to be asked anew; what was
 * made cheaper stays so, whatever they answer.
 */
export function outrunEstimate(
  { db, now }: Pick<BusinessCall, 'db' | 'now'>,
  { id }: OrderRow,
  { repriced: prices = [], reweighed = [] }: Pick<EditTitipan, 'repriced' | 'reweighed'>,
  lineOf: (id: string) => OrderItemRow,
): void {
  const asked = db.list(titipanEstimates, { order_id: id }).at(-1);
  if (!asked || estimateState(asked, now) !== 'sent') return;
  const askedFor = (lineId: string) => {
    const line = lineOf(lineId);
    const named = asked.repriced?.find(({ line_id }) => line_id === lineId);
    return named?.price_minor ?? grossOf(line) / line.quantity;
  };
  const isDearer = prices.some(({ line_id, price_minor }) => price_minor > askedFor(line_id));
  const isHeavier = reweighed.some(({ line_id, bag_grams }) => {
    const { measured_grams = 0, bag_grams: before = [0] } = lineOf(line_id);
    // Another bag has only joined it.
    return addAmounts(bag_grams.slice(0, before.length)) > (measured_grams ?? 0);
  });
  if (isDearer || isHeavier) db.update(titipanEstimates, asked.id, { state: 'replaced' });
  else if (asked.repriced) {
    const typed = new Set(prices.map(({ line_id }) => line_id));
    db.update(titipanEstimates, asked.id, {
      repriced: asked.repriced.filter(({ line_id }) => !typed.has(line_id)),
    });
  }
}

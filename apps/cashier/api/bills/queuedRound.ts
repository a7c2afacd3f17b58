import { lineGrossMinor } from '@meradin/domain/money/lineTotals';
import { orderedLine } from '@meradin/wire/bills/orderedLine';
import type { ActiveOrder, OrderLine } from '@meradin/wire/bills/orders';
import type { EntryOf } from '../outbox/queue/entry';
import type { BillWrite } from './openBills';

type Round = Pick<EntryOf<'addLines'>, 'clientEventId' | 'clientCreatedAt' | 'enqueuedAt' | 'lines'>;

export function withRound(
  tab: ActiveOrder,
  entry: Round,
  write: Pick<BillWrite, 'lineIds'> = {},
): ActiveOrder {
  if (tab.lines.some(({ batch_id }) => batch_id === entry.clientEventId)) return tab;
  const lines = linesOf(entry, write);
  return { ...tab, paid_in_full: false, bill_check_total_minor: null, lines: [...tab.lines, ...lines] };
}

/** What this till has ordered, as the server will list it. */
export function linesOf({ lines, ...entry }: Round, { lineIds }: Pick<BillWrite, 'lineIds'>): OrderLine[] {
  // A package may have no id yet, and goes by the till's own until then.
  const nameOf = new Map(lines.map(({ local_id }, at) => [local_id, lineIds?.[at] || local_id]));
  const sentAt = entry.clientCreatedAt ?? entry.enqueuedAt;
  const orderedAt = (ago: number) => new Date(Date.parse(sentAt) - ago * 1000).toISOString();
  return lines.map((line, at) => ({
    ...orderedLine(line),
    // Empty until the server has named it; `local_id` tells the lines apart.
    id: lineIds?.[at] ?? '',
    name: line.open_name || line.kitchen_name || '',
    quantity: String(line.quantity),
    line_total: lineGrossMinor(line.unit_price_minor, line.quantity) + (line.line_add_on_minor ?? 0),
    kitchen_state: line.hold_for_later ? 'held' : 'pending',
    batch_id: entry.clientEventId,
    batch_sent_at: sentAt,
    ordered_at: line.ordered_ago_s ? orderedAt(line.ordered_ago_s) : undefined,
    line_kind: 'item',
    parent_order_item_id: (line.parent_local_id && nameOf.get(line.parent_local_id)) || null,
  }));
}

import type { RecentOrder } from '../../api/transactions/recentOrders';
import { outletMidnightMs } from '../api/txPeriod';
import { isMoneyRow } from '../states/txCaption';

/** With the gap below it. */
export const ROW_HEIGHT = 72;
export const ROW_GAP = 8;
export const DAY_HEIGHT = 40;

interface Placed {
  key: string;
  /** Where it stands in the list, so that a list of thousands is never measured. */
  offset: number;
}

export type TxListRow =
  | (Placed & { kind: 'day'; midnight: number; count: number })
  | (Placed & { kind: 'order'; order: RecentOrder });

export const heightOf = ({ kind }: TxListRow): number => (kind === 'day' ? DAY_HEIGHT : ROW_HEIGHT);

export const settledAt = ({ closed_at, opened_at }: RecentOrder): string => closed_at ?? opened_at;

/** The sales under the days on which they were paid. Only of today everybody knows it. */
export function txRows(orders: readonly RecentOrder[], offsetMin: number, now: number): TxListRow[] {
  const today = outletMidnightMs(now, offsetMin);
  const days = new Map<number, RecentOrder[]>();
  for (const order of orders) {
    const midnight = outletMidnightMs(Date.parse(settledAt(order)), offsetMin);
    const day = days.get(midnight);
    if (day) day.push(order);
    else days.set(midnight, [order]);
  }
  const rows: TxListRow[] = [];
  let offset = 0;
  for (const [midnight, sales] of days) {
    if (days.size > 1 || midnight !== today) {
      const count = sales.filter((order) => !isMoneyRow(order)).length;
      rows.push({ kind: 'day', key: `${midnight}`, offset, midnight, count });
      offset += DAY_HEIGHT;
    }
    for (const order of sales) {
      rows.push({ kind: 'order', key: order.id, offset, order });
      offset += ROW_HEIGHT;
    }
  }
  return rows;
}

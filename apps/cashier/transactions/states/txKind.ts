import type { RecentOrder } from '../../api/transactions/recentOrders';
import type { Translate } from '../../i18n/translate';

export const TX_KIND_FILTERS = [
  { id: 'all', labelKey: 'tx.kind.all' },
  { id: 'fnb', labelKey: 'tx.kind.fnb' },
  { id: 'rental', labelKey: 'tx.kind.rental' },
] as const;
export type TxKindFilter = (typeof TX_KIND_FILTERS)[number]['id'];

/** A bill with played time on it, or the down payment for some. */
export const isRentalBill = ({ has_rental, kind, lines }: RecentOrder): boolean =>
  has_rental ??
  (kind === 'rental_dp' ||
    lines.some(({ line_kind }) => line_kind === 'time' || line_kind === 'time_adjust'));

export const matchesTxKind = (order: RecentOrder, filter: TxKindFilter): boolean =>
  filter === 'all' || isRentalBill(order) === (filter === 'rental');

export const filterByTxKind = (orders: readonly RecentOrder[], filter: TxKindFilter): RecentOrder[] =>
  orders.filter((order) => matchesTxKind(order, filter));

/** Whether it makes sense to tell the two kinds apart at this outlet. */
export const showsTxKind = (place: {
  featureEnabled: boolean;
  units: readonly { outlet_id: string }[];
  outletId: string;
  orders: readonly RecentOrder[];
}): boolean =>
  (place.featureEnabled && place.units.some(({ outlet_id }) => outlet_id === place.outletId)) ||
  place.orders.some(isRentalBill);

export function txKindCounts(orders: readonly RecentOrder[]): { fnb: number; rental: number } {
  const rental = orders.filter(isRentalBill).length;
  return { fnb: orders.length - rental, rental };
}

/** Names the kind beside a figure that counts only that. */
export const txKindStatLabel = (label: string, filter: TxKindFilter, t: Translate): string =>
  filter === 'all' ? label : `${label} · ${t(`tx.kind.${filter}`)}`;

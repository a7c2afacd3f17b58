import type { RecentOrder, RecentOrderLine } from '../../api/transactions/recentOrders';

type Served = Pick<RecentOrder, 'lines'>;

/** Work that nobody is named on, so that nobody earns anything by it. */
export const isUnassigned = ({ staff_slot, staff = [], cancelled }: RecentOrderLine): boolean =>
  staff_slot === 'service' && staff.length === 0 && !cancelled;

export const hasUnassigned = ({ lines }: Served): boolean => lines.some(isUnassigned);

/** Whoever was named on something that was taken off again earns nothing by it. */
const peopleOf = ({ lines }: Served) =>
  lines.flatMap(({ staff = [], cancelled }) => (cancelled ? [] : staff));

export const isServedBy = (order: Served, staffId: string): boolean =>
  peopleOf(order).some(({ staff_id }) => staff_id === staffId);

/** Who served, each once, in the order in which they did. */
export function servedBy(orders: readonly Served[]): { staff_id: string; name: string }[] {
  return [...new Map(orders.flatMap(peopleOf).map((person) => [person.staff_id, person])).values()];
}

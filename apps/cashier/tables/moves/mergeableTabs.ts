import type { ActiveTab } from '../../api/bills/tabsView';

/** A platform pays for its own orders. */
const isMergeable = (bill: ActiveTab): boolean => !bill.sales_platform;

/** The bills that can be put onto this one; its neighbours at the table first. */
export function mergeableTabs(bills: readonly ActiveTab[], target: ActiveTab): readonly ActiveTab[] {
  if (!isMergeable(target)) return [];
  const isElsewhere = ({ table_id }: ActiveTab) => Number(!table_id || table_id !== target.table_id);
  return bills
    .filter((bill) => bill.id !== target.id && isMergeable(bill))
    .sort((a, b) => isElsewhere(a) - isElsewhere(b));
}

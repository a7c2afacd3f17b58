/*
 * Joins the bill of one table with others. The check and the picker both take their bill from
 * `hostOf`, so what is offered and what opens follow the same rule.
 */
import { isOfEarlierDay } from '../../submit/servedEarlier';
import type { BoardTable } from '../board/useTablesBoard';
import { mergeableTabs } from '../moves/mergeableTabs';
import { TableMergePickerModal } from '../moves/TableMergePickerModal';
import type { TableActionProps } from './actions';

/** That of who came first today: what was left open here days ago is none of theirs. */
const hostOf = ({ bills }: BoardTable) =>
  bills.find(({ outlet_id, opened_at }) => !isOfEarlierDay(outlet_id, Date.parse(opened_at))) ?? bills[0];

export function canMerge(place: BoardTable, tables: readonly BoardTable[]): boolean {
  const host = hostOf(place);
  const bills = tables.flatMap((table) => table.bills);
  // A table without bills has no host, and the first test then keeps `mergeableTabs` from being
  // called.
  return host !== undefined && mergeableTabs(bills, host).length > 0;
}

export function MergeBills({ place, onClose }: TableActionProps) {
  const host = hostOf(place);
  return host && <TableMergePickerModal bill={host} onClose={onClose} />;
}

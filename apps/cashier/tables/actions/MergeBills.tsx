import type { BoardTable } from '../board/useTablesBoard';
import { mergeableTabs } from '../moves/mergeableTabs';
import { TableMergePickerModal } from '../moves/TableMergePickerModal';
import type { TableActionProps } from './actions';

export const canMerge = ({ bills: [first] }: BoardTable, tables: readonly BoardTable[]): boolean =>
  first !== undefined &&
  mergeableTabs(
    tables.flatMap(({ bills }) => bills),
    first,
  ).length > 0;

/** Onto the bill of who came first. */
export function MergeBills({ place, onClose }: TableActionProps) {
  const [first] = place.bills;
  return first && <TableMergePickerModal bill={first} onClose={onClose} />;
}

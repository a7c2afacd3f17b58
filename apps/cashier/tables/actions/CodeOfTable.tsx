/*
 * Passes the table of the place on to `TableCode`, with the way to close it.
 */
import { TableCode } from '../code/TableCode';
import type { TableActionProps } from './actions';

export const CodeOfTable = ({ place, onClose }: TableActionProps) => (
  <TableCode table={place.table} onClose={onClose} />
);

/*
 * Opens the edit sheet for one table, with the bare tables of all places beside it.
 */
import { TableEditSheet } from '../edit/TableEditSheet';
import type { TableActionProps } from './actions';

export const EditTable = ({ place, tables, onClose }: TableActionProps) => (
  <TableEditSheet table={place.table} tables={tables.map(({ table }) => table)} onClose={onClose} />
);

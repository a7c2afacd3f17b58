import { createStore } from '../platform/createStore';

/** Guests at one table have the device. */
export interface TableRun {
  outletId: string;
  table: { id: string; code: string };
  since: number;
  /** The guests' own bill, where several parties share the table; null until their first order. */
  billId: string | null;
}

/** Outlives every screen: a tablet turns, and another till closes the shift. */
export const tableRun = createStore<TableRun | null>(null);

import { isOpen } from '../bills/openOrder.ts';
import type { OrderRow } from '../bills/rows.ts';
import { OPEN_STATES, type TitipanStateRow } from './rows.ts';

/** The goods are still in the shop. One that was cancelled may have money that waits for a shift. */
export const isHere = (order: OrderRow, { status }: TitipanStateRow): boolean =>
  isOpen(order) && OPEN_STATES.includes(status);

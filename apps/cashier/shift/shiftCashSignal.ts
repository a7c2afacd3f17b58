import { createChannel } from '../platform/createChannel';

/** Cash has gone into or out of the drawer beside a sale: what shows its contents is out of date. */
const changed = createChannel('shift cash changed');
export const notifyShiftCashChanged = () => changed.emit();
export const subscribeShiftCashChanged = changed.subscribe;

import { createChannel } from '../platform/createChannel';

/** Cash has gone into or out of the drawer: what shows its contents is out of date. */
const changed = createChannel<{ isCounted: boolean }>('shift cash changed');
/** What the device has added up itself is in its report already, as each sale is, and can wait for the server. */
export const notifyShiftCashChanged = ({ isCounted = false } = {}) => changed.emit({ isCounted });
export const subscribeShiftCashChanged = changed.subscribe;

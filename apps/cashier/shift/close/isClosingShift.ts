import type { Shift } from '../../api/shift/shifts';
import { createStore, useStore } from '../../platform/createStore';

const closing = createStore<'running' | Shift | null>(null);
export const useClosingShift = () => useStore(closing);

/** Anyone who offers to end the running shift calls this; the gate shows the sheet. */
export const openCloseShift = () => closing.set('running');
/** The server had refused its close, which was made without a connection. */
export const closeEarlierShift = (shift: Shift) => closing.set(shift);
export const endCloseShift = () => closing.set(null);

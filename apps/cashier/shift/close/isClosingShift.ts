import { createStore, useStore } from '../../platform/createStore';

const isClosing = createStore(false);
export const useIsClosingShift = () => useStore(isClosing);

/** Anyone who offers to end the shift calls this; the gate shows the sheet. */
export const openCloseShift = () => isClosing.set(true);
export const endCloseShift = () => isClosing.set(false);

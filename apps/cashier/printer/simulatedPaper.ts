import { createStore } from '../platform/createStore';

/** Whether the paper of the simulated printers is looked at. */
export const simulatedPaperOpen = createStore(false, 'device');
export const showSimulatedPaper = () => simulatedPaperOpen.set(true);

import type { HandoverReport } from '@meradin/wire/shift/shiftReports';
import { createStore, useStore } from '../../platform/createStore';

/** Of a closed shift only its id is known: the server has kept the rest. */
export type ShownHandover = { shiftId: string } | { report: HandoverReport };

const shown = createStore<ShownHandover | null>(null);
export const useShownHandover = () => useStore(shown);

/** The gate shows the sheet, also while the till behind it changes to the next shift. */
export const showHandover = (handover: ShownHandover) => shown.set(handover);
export const endHandover = () => shown.set(null);

import { useCapMode } from '../session/permissions/useCan';

/** Whether whoever works the till may end its shift: alone, or with a manager's word, for which the close asks. */
export const useMayClose = (): boolean => useCapMode('shift.close') !== 'deny';

import { useCapMode } from '../session/permissions/useCan';

/** Whether units rented by the hour are kept for guests, and given up, alone or with a manager's PIN. */
export const useMayKeepUnits = (): boolean => useCapMode('rental.booking.manage') !== 'deny';

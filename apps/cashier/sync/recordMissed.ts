/** Leads to where played time is written down that the server wouldn't have; the rental's screens put it here. */
export const rentalSlots = { recordMissed: (_tableId: string): void => {} };

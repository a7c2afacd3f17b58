import type { ManagerApproval } from '../session/approval/useManagerPin';

/** What other subjects tell the shift. They put their functions here at start-up. */
export const slots = {
  /** Whether the outlet has orders on this device that are neither paid nor thrown away. */
  hasPendingFloorWork: (_outletId: string): boolean => false,
  /** Asks a manager for their PIN, and says what for; null when nobody agreed. */
  askManager: async (_subtitle: string): Promise<ManagerApproval | null> => null,
  /** This shift was opened just now: its drawer needs no second count. */
  noteShiftOpened: (_shiftId: string): void => {},
};

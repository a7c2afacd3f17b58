import { createContext, useContext, useEffect } from 'react';
import type { Shift } from '../api/shift/shifts';

/** What the gate gives to every screen below it. */
export interface ShiftValue {
  /** Null on a till that works without shifts. */
  shift: Shift | null;
  /** Opened without a connection and not sent yet: the server doesn't know its id. */
  shiftPendingSync: boolean;
  /** After a close. */
  closeAndExit: () => void;
}

export const ShiftContext = createContext<ShiftValue | null>(null);

export function useShift(): ShiftValue {
  const value = useContext(ShiftContext);
  if (!value) throw new Error('useShift must be used inside <ShiftGate>');
  return value;
}

/** Keeps the gate where it is; `hold` returns the function that lets go. */
export const CloseSummaryHoldContext = createContext<{ hold: () => () => void } | null>(null);

/** For as long as a shift is being closed, or a payment is on the screen. */
export function useHoldCloseSummary(active: boolean): void {
  const gate = useContext(CloseSummaryHoldContext);
  useEffect(() => (active ? gate?.hold() : undefined), [active, gate]);
}

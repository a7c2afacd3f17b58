import type { ComponentType } from 'react';

/** What other subjects know or show at the gate. They put it here at start-up. */
export const gateSlots = {
  /** Guests had the device when the program ended, and nobody has taken it back with a PIN. */
  guestsHaveTheDevice: async (): Promise<boolean> => false,
  /** The account has just signed in, so its owner is asked for the PIN once. */
  asksPinOnce: async (): Promise<boolean> => false,
  /** Somebody has shown a PIN: both questions are settled. */
  onPinSignIn: [] as (() => unknown)[],
  /** Chips in the gate's top bar, such as the one for attendance. */
  exits: [] as ComponentType[],
};

import type { ComponentType } from 'react';

export interface HandBackNotice {
  title: string;
  summary: string;
}

/** What other subjects know or show at the gate. They put it here at start-up. */
export const gateSlots = {
  /** Guests had the device when the program ended, and nobody has taken it back with a PIN. */
  guestsHaveTheDevice: async (): Promise<boolean> => false,
  /** A hook. Where the guests were, for as long as nobody has taken the device back. */
  useHandBack: (): HandBackNotice | null => null,
  /** Somebody has shown a PIN: the guests' table is given up. */
  onPinSignIn: [] as (() => unknown)[],
  /** Chips in the gate's top bar, such as the one for attendance. */
  exits: [] as ComponentType[],
  /** The same at the foot of the phone's gate. */
  phoneExits: [] as ComponentType[],
  /** Chips for whoever has signed in while no shift is open. */
  shiftExits: [] as ComponentType[],
};

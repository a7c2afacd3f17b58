import type { ComponentType, ReactNode } from 'react';

/** What a till of a new business shows of subjects that lie above it. They put it here at start-up. */
export const emptyTillSlot: {
  /** Below an empty menu. */
  Reminder: ComponentType | null;
  /** How to sell something, in the place of `children`. */
  FirstSale: ComponentType<{ children?: ReactNode }> | null;
} = { Reminder: null, FirstSale: null };

import type { ComponentType } from 'react';

/** What a till without a menu shows of subjects that lie above it. They put it here at start-up. */
export const emptyTillSlot: { Reminder: ComponentType | null } = { Reminder: null };

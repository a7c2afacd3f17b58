import type { TillMovementType } from '@meradin/wire/shift/tillMovements';
import { createStore, useStore } from '../../platform/createStore';

/** What is done with the money beside the sales: first a look at it all, or at once one thing. */
export type DrawerSheet = 'all' | 'expense' | TillMovementType;

const sheet = createStore<DrawerSheet | null>(null);

/** From anywhere: `DrawerHost` shows the sheet. */
export const openDrawerSheet = (next: DrawerSheet) => sheet.set(next);
export const closeDrawerSheet = () => sheet.set(null);
export const useDrawerSheet = () => useStore(sheet);

import type { TillMovementType } from '@meradin/wire/shift/tillMovements';
import type { PayableBill } from '../../api/stock/payableBills';
import { newClientEventId } from '../../api/write/clientEventId';
import { createStore, useStore } from '../../platform/createStore';
import { getStaffSession } from '../../session/staffSession';

/** What is done with the money beside the sales: first a look at it all, or at once one thing. */
export type DrawerSheet = 'all' | 'expense' | 'count' | 'float' | TillMovementType;

/** A sheet that somebody has opened. What they enter belongs to it, so that a till that locks keeps it for them. */
export interface DrawerForm {
  sheet: DrawerSheet;
  openedAt: number;
  /** The same for every try, so that the server takes it once. */
  clientEventId: string;
  /** The supplier's bill that it is opened for. */
  bill?: PayableBill | undefined;
  /** The sum that somebody has typed for it before. */
  byHand?: string;
  /** Whose cost it is; that of the till where nothing is said. */
  outletId?: string | undefined;
  /** It is for goods that came without a word about their money. */
  isForGoods?: true;
}

/** So long after it was opened, nobody remembers a form. A till locks well before that. */
const FORGOTTEN_MS = 4 * 60 * 60_000;

/** By who opened them: whoever comes in next has not asked for it. */
const forms = createStore<Readonly<Record<string, DrawerForm>>>({});

/** From anywhere: `DrawerHost` shows the sheet. */
export function openDrawerSheet(
  sheet: DrawerSheet,
  about: Pick<DrawerForm, 'bill' | 'byHand' | 'outletId' | 'isForGoods'> = {},
): void {
  const form = { ...about, sheet, openedAt: Date.now(), clientEventId: newClientEventId() };
  forms.set((others) => ({ ...others, [getStaffSession()?.staffId ?? '']: form }));
}

/** Also that of somebody who has left meanwhile: what they entered is booked. */
export const closeDrawerSheet = (form: DrawerForm) =>
  forms.set((all) => Object.fromEntries(Object.entries(all).filter(([, each]) => each !== form)));

export const useDrawerForm = (staffId: string): DrawerForm | undefined =>
  useStore(forms, (all) => all[staffId]);

export function dropForgottenForm(staffId: string): void {
  const form = forms.get()[staffId];
  if (form && (form.sheet === 'all' || Date.now() - form.openedAt > FORGOTTEN_MS)) closeDrawerSheet(form);
}

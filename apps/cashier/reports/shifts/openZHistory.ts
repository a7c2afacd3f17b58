import { createStore } from '../../platform/createStore';
import { openView } from '../../shell/currentView';
import { type ChosenPeriod, createPeriodChoice } from '../period/chosenPeriod';

/** Today's shift mostly still runs, so that a week says more than a day. */
export const { choose: chooseShiftDays, useChosen: useShiftDays } = createPeriodChoice('7');

/** The one whose report is open. */
export const chosenShift = createStore<string | null>(null);

/** Leads from the figures of some days to the shifts behind them. */
export function openZHistory(period: ChosenPeriod, shiftId: string | null = null): void {
  chooseShiftDays(period);
  chosenShift.set(shiftId);
  openView('riwayatShift');
}

/*
 * Keeps the period chosen for the spending report, today at first.
 */
import { createPeriodChoice } from '../period/chosenPeriod';

export const { choose: chooseSpendingDays, useChosen: useSpendingDays } = createPeriodChoice('today');

import { createPeriodChoice } from '../reports/period/chosenPeriod';

export const DASHBOARD_RANGES = ['today', 'week', 'month', 'lastMonth'] as const;

export const { choose: chooseRange, useChosen: useRange } = createPeriodChoice('today');

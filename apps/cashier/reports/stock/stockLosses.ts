import type { ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import type { StockMovementReport } from '@meradin/wire/reports/stockMovement';
import { createStore } from '../../platform/createStore';
import { requestReport } from '../../shell/reportRequest';
import { createPeriodChoice } from '../period/chosenPeriod';

/** What the report on the stock is about. */
export const stockDays = createPeriodChoice('7');
export const showsOnlyLost = createStore(false, 'choice');

/** Leads from a sum of losses to the goods. */
export const openStockLosses = (period: ReportPeriod): void => requestReport({ id: 'shrink', period });

/** What was thrown away, and what counts have missed; below zero where more was found. */
export const valueLost = ({ totals }: StockMovementReport): number =>
  -(totals.waste.value_minor + totals.adjustment.value_minor);

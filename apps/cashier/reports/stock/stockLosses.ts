import type { StockMovementReport } from '@meradin/wire/reports/stockMovement';
import { createStore } from '../../platform/createStore';
import { openView } from '../../shell/currentView';
import { type ChosenPeriod, createPeriodChoice } from '../period/chosenPeriod';

/** What the report on the stock is about, as long as the till runs. */
export const stockDays = createPeriodChoice('7');
export const showsOnlyLost = createStore(false);

/** Taken by the stock view, which the report is a place of. */
export const stockReportAsked = createStore(false);

/** Leads from a sum of losses to the goods. */
export function openStockLosses(period: ChosenPeriod): void {
  stockDays.choose(period);
  showsOnlyLost.set(true);
  stockReportAsked.set(true);
  openView('stok');
}

/** What was thrown away, and what counts have missed; below zero where more was found. */
export const valueLost = ({ totals }: StockMovementReport): number =>
  -(totals.waste.value_minor + totals.adjustment.value_minor);

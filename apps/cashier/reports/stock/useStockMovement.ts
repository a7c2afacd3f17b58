/*
 * Loads the stock movement of a range of days for the outlet chosen in the reports. The same
 * `params` go to `useReport` and to the fetch, and a report without rows counts as empty.
 */
import type { StockMovementReport } from '@meradin/wire/reports/stockMovement';
import { fetchStockMovement } from '../../api/reports/stockMovement';
import { useReport } from '../load/useReport';
import { useReportOutlet } from '../sales/OutletChoice';

const isEmpty = ({ rows }: StockMovementReport) => rows.length === 0;

/** Of the outlet that the reports are about. */
export function useStockMovement({ from, to }: { from: string; to: string }) {
  const params = { from, to, outletId: useReportOutlet() };
  return useReport({ id: 'stockMovement', params, fetch: () => fetchStockMovement(params), isEmpty });
}

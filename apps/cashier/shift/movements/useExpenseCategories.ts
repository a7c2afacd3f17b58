import { useEffect, useSyncExternalStore } from 'react';
import {
  type ExpenseCategory,
  getCachedExpenseCategories,
  loadCachedExpenseCategories,
  refreshExpenseCategoriesCache,
  subscribeExpenseCategories,
} from '../../api/shift/expenseCategories';

const NONE: readonly ExpenseCategory[] = [];

/** What money is spent on, read again whenever it is shown. */
export function useExpenseCategories(): readonly ExpenseCategory[] {
  useEffect(() => {
    void loadCachedExpenseCategories().then(refreshExpenseCategoriesCache);
  }, []);
  return useSyncExternalStore(subscribeExpenseCategories, () => getCachedExpenseCategories() ?? NONE);
}

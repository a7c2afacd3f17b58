/*
 * Keeps the expense categories in a file cache for reading and subscribing, and refreshes them
 * from the server.
 */
import type { ExpenseCategory, ExpenseCategoryList } from '@meradin/wire/shift/expenses';
import { createFileCache } from '../cache/fileCache';
import { apiFetch } from '../http/client';

export type { ExpenseCategory } from '@meradin/wire/shift/expenses';

const cache = createFileCache<readonly ExpenseCategory[]>({
  name: 'expense-categories',
  field: 'categories',
});

export const getCachedExpenseCategories = cache.peek;
export const loadCachedExpenseCategories = cache.load;
export const subscribeExpenseCategories = cache.subscribe;

export const refreshExpenseCategoriesCache = (): Promise<void> =>
  cache.refresh(async () => {
    const { categories = [] } = await apiFetch<Partial<ExpenseCategoryList>>('/v1/expense-categories');
    // Archived categories are dropped before they are stored, so a refreshed cache offers only
    // current ones. An answer without a list counts as empty.
    return categories.filter(({ archived_at }) => !archived_at);
  });

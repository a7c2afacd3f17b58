/*
 * Reads, creates and patches recurring expenses below one server path. Nothing is caught here, so
 * a failed request rejects in the caller's hands.
 */
import type {
  NewRecurringExpense,
  RecurringExpense,
  RecurringExpenseChange,
} from '@meradin/wire/shift/recurringExpenses';
import { apiFetch, apiSend } from '../http/client';

const PATH = '/v1/pengeluaran/recurring';

export async function fetchRecurringExpenses(outletId: string): Promise<readonly RecurringExpense[]> {
  const path = `${PATH}?outlet_id=${encodeURIComponent(outletId)}`;
  return (await apiFetch<{ expenses: RecurringExpense[] }>(path, { revalidateBootReuse: true })).expenses;
}

export const addRecurringExpense = (expense: NewRecurringExpense): Promise<RecurringExpense> =>
  apiSend('POST', PATH, expense);

/**
 * Encoded, an id with a slash or question mark can't point the request at another path.
 */
export const changeRecurringExpense = (
  id: string,
  change: RecurringExpenseChange,
): Promise<RecurringExpense> => apiSend('PATCH', `${PATH}/${encodeURIComponent(id)}`, change);

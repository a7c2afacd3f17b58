import type { NewExpense } from '@meradin/wire/shift/expenses';
import { dateNow } from '../../api/http/serverClock';
import type { ExpenseCategory } from '../../api/shift/expenseCategories';
import { addDays, atClock } from '../../kit/format/days';

/** Every source but the drawer, whose money moves as a pay-out. */
export const CATAT_BIAYA_SOURCES = [
  'cash_outside',
  'bank',
  'owner',
] as const satisfies readonly NewExpense['payment_source'][];
export type ExpenseSource = (typeof CATAT_BIAYA_SOURCES)[number];

/** So long an expense may be entered later. */
export const MAX_DAYS_BACK = 30;

/** The days on which an expense may have been paid, today first, by the device's calendar. */
export const expenseDayChoices = (now = dateNow()): { offset: number; date: Date }[] =>
  Array.from({ length: MAX_DAYS_BACK + 1 }, (_, offset) => ({ offset, date: addDays(now, -offset) }));

/** Noon of that day, or undefined for today, when the moment of recording counts. */
export function paidAtFor(dayOffset: number, now = dateNow()): string | undefined {
  const offset = Math.min(MAX_DAYS_BACK, Math.max(0, Math.floor(dayOffset)));
  return offset === 0 ? undefined : atClock(addDays(now, -offset), { h: 12, m: 0 }).toISOString();
}

/** The kinds of expense that every report knows. */
const LEGACY_KEYS = ['sewa', 'listrik', 'gaji', 'bahan', 'transport', 'lainnya'];

export const legacyCategoryKey = (category: ExpenseCategory | undefined): string =>
  category && LEGACY_KEYS.includes(category.key) ? category.key : 'lainnya';

export function catatBiayaBlockedBy(expense: {
  amount: number;
  categoryId: string | undefined;
  categoriesAvailable: boolean;
}): 'amount' | 'category' | null {
  if (!(expense.amount > 0)) return 'amount';
  return expense.categoryId || !expense.categoriesAvailable ? null : 'category';
}

import {
  addDays,
  businessDayStart,
  businessToday,
  type OutletClock,
} from '@meradin/domain/schedule/businessDay';
import type { NewExpense } from '@meradin/wire/shift/expenses';
import { clockNow } from '../../api/http/serverClock';
import type { ExpenseCategory } from '../../api/shift/expenseCategories';

/** Every source but the drawer, whose money moves as a pay-out. */
export const CATAT_BIAYA_SOURCES = [
  'cash_outside',
  'bank',
  'owner',
] as const satisfies readonly NewExpense['payment_source'][];
export type ExpenseSource = (typeof CATAT_BIAYA_SOURCES)[number];

/** So long an expense may be entered later. */
export const MAX_DAYS_BACK = 30;
const HALF_DAY_MS = 43_200_000;

/** The days on which an expense may have been paid, today first, as the outlet counts them. */
export function expenseDayChoices(clock: OutletClock, now = clockNow()): { offset: number; date: Date }[] {
  const today = businessToday(now, clock);
  return Array.from({ length: MAX_DAYS_BACK + 1 }, (_, offset) => {
    const [year, month, day] = addDays(today, -offset).split('-').map(Number);
    return { offset, date: new Date(year!, month! - 1, day) };
  });
}

/** The middle of that business day, or undefined for today, when the moment of recording counts. */
export function paidAtFor(dayOffset: number, clock: OutletClock, now = clockNow()): string | undefined {
  const offset = Math.min(MAX_DAYS_BACK, Math.max(0, Math.floor(dayOffset)));
  if (offset === 0) return undefined;
  const start = businessDayStart(addDays(businessToday(now, clock), -offset), clock);
  return new Date(start.getTime() + HALF_DAY_MS).toISOString();
}

/** The kinds of expense that every report knows. */
const LEGACY_KEYS = ['sewa', 'listrik', 'gaji', 'bahan', 'transport', 'lainnya'];

export const legacyCategoryKey = (category: ExpenseCategory | undefined): string =>
  category && LEGACY_KEYS.includes(category.key) ? category.key : 'lainnya';

export function catatBiayaBlockedBy(expense: {
  amount: number;
  categoryId: string | undefined;
  /** A supplier's bill is no cost, and so of no kind. */
  billId?: string | undefined;
  categoriesAvailable: boolean;
}): 'amount' | 'category' | null {
  if (!(expense.amount > 0)) return 'amount';
  return expense.categoryId || expense.billId || !expense.categoriesAvailable ? null : 'category';
}

import type { ExpenseCategory } from '@meradin/wire/shift/expenses';

/** What small businesses spend money on, the most frequent first. The till has their names. */
const KEYS = {
  bahan: '5e1c1a53-0f0e-4d5b-9a39-1f7c2f6b0a01',
  gas_air: '5e1c1a53-0f0e-4d5b-9a39-1f7c2f6b0a02',
  kebersihan: '5e1c1a53-0f0e-4d5b-9a39-1f7c2f6b0a03',
  transport: '5e1c1a53-0f0e-4d5b-9a39-1f7c2f6b0a04',
  retribusi: '5e1c1a53-0f0e-4d5b-9a39-1f7c2f6b0a05',
  gaji: '5e1c1a53-0f0e-4d5b-9a39-1f7c2f6b0a06',
  listrik: '5e1c1a53-0f0e-4d5b-9a39-1f7c2f6b0a07',
  sewa: '5e1c1a53-0f0e-4d5b-9a39-1f7c2f6b0a08',
  /** Taxes that guests had paid here, on their way to the office. */
  pajak: '5e1c1a53-0f0e-4d5b-9a39-1f7c2f6b0a0a',
  /** What the business owes of its own sales. */
  pph: '5e1c1a53-0f0e-4d5b-9a39-1f7c2f6b0a0c',
  /** Tips that guests had left for the staff. */
  tip: '5e1c1a53-0f0e-4d5b-9a39-1f7c2f6b0a0b',
  lainnya: '5e1c1a53-0f0e-4d5b-9a39-1f7c2f6b0a09',
};

export type ExpenseKey = keyof typeof KEYS;

/** The same for every business. */
export const expenseCategories: readonly ExpenseCategory[] = Object.entries(KEYS).map(([key, id]) => ({
  id,
  key,
  label: '',
}));

export const isExpenseCategory = (id: string): boolean => expenseCategories.some((each) => each.id === id);

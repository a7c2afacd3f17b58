import type { VoidExpense } from '@meradin/wire/shift/expenses';
import type { PengeluaranEntry, PengeluaranPage } from '@meradin/wire/shift/spending';
import { apiFetch, apiSend } from '../http/client';
import { apiErrorCode } from '../http/errors';

export type { PengeluaranEntry } from '@meradin/wire/shift/spending';

const MAX_PAGES = 20;

export interface Spending {
  entries: PengeluaranEntry[];
  /** There is more than anybody would read. */
  truncated: boolean;
}

/** What was spent within some business days, the latest first. */
export async function fetchSpending(span: {
  from: string;
  to: string;
  outletId?: string;
}): Promise<Spending> {
  const entries: PengeluaranEntry[] = [];
  let cursor: string | undefined;
  for (let page = 0; page < MAX_PAGES; page++) {
    const query = new URLSearchParams({ from: span.from, to: span.to, limit: '500' });
    if (span.outletId) query.set('outlet_id', span.outletId);
    if (cursor) query.set('cursor', cursor);
    const answer = await apiFetch<Partial<PengeluaranPage>>(`/v1/pengeluaran/entries?${query}`);
    entries.push(...(answer.entries ?? []));
    cursor = answer.next_cursor;
    if (!cursor) return { entries, truncated: false };
  }
  return { entries, truncated: true };
}

/** Voided before, such as by a press whose answer got lost, is voided. */
export async function voidExpense(id: string, body: VoidExpense): Promise<void> {
  try {
    await apiSend('POST', `/v1/expenses/${encodeURIComponent(id)}/void`, body);
  } catch (error) {
    if (apiErrorCode(error) !== 'expense_already_voided') throw error;
  }
}

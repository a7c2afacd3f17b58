import type { VoidExpense } from '@meradin/wire/shift/expenses';
import type { PengeluaranEntry, PengeluaranPage } from '@meradin/wire/shift/spending';
import { apiFetch, apiSend } from '../http/client';
import { apiErrorCode } from '../http/errors';

export type { PengeluaranEntry } from '@meradin/wire/shift/spending';

const MAX_PAGES = 20;
const PAGE = 500;
/** More than a screen holds, and soon here. */
const FIRST_PAGE = 40;

export interface Spending {
  entries: PengeluaranEntry[];
  /** There is more than anybody would read. */
  truncated: boolean;
  /** The rest is still to come, so that nothing can be counted yet. */
  isPartial?: boolean;
}

/** What was spent within some business days, the latest first. `showPart` gets the beginning of a long list at once. */
export async function fetchSpending(
  span: { from: string; to: string; outletId?: string },
  showPart: (part: Spending) => void,
): Promise<Spending> {
  const entries: PengeluaranEntry[] = [];
  let cursor: string | undefined;
  for (let page = 0; page <= MAX_PAGES; page++) {
    const limit = String(cursor ? PAGE : FIRST_PAGE);
    const query = new URLSearchParams({ from: span.from, to: span.to, limit });
    if (span.outletId) query.set('outlet_id', span.outletId);
    if (cursor) query.set('cursor', cursor);
    const answer = await apiFetch<Partial<PengeluaranPage>>(`/v1/pengeluaran/entries?${query}`);
    entries.push(...(answer.entries ?? []));
    cursor = answer.next_cursor;
    if (!cursor) return { entries, truncated: false };
    if (page === 0) showPart({ entries: [...entries], truncated: false, isPartial: true });
  }
  return { entries, truncated: true };
}

/** Voided before, such as by a press whose answer got lost, is voided. */
export async function voidExpenseFromTill(id: string, body: VoidExpense): Promise<void> {
  try {
    await apiSend('POST', `/v1/expenses/${encodeURIComponent(id)}/void`, body);
  } catch (error) {
    if (apiErrorCode(error) !== 'expense_already_voided') throw error;
  }
}

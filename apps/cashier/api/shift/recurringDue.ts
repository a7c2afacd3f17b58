import type { RecurringDue, RecurringDueList, RecurringLink } from '@meradin/wire/shift/recurringExpenses';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch } from '../http/client';

export type { RecurringDue } from '@meradin/wire/shift/recurringExpenses';

const cache = createScopedFileCache<readonly RecurringDue[]>({
  name: 'recurring-due',
  field: 'due',
  scopeKey: 'outletId',
});

export const getCachedRecurringDue = cache.peek;
export const loadCachedRecurringDue = cache.load;
export const subscribeRecurringDue = cache.subscribe;

/** What is to be paid by now, from the drawer or from elsewhere. */
export const refreshRecurringDueCache = (outletId: string): Promise<void> =>
  cache.refresh(outletId, async () => {
    const path = `/v1/pengeluaran/recurring/due?outlet_id=${encodeURIComponent(outletId)}`;
    const { due = [] } = await apiFetch<Partial<RecurringDueList>>(path);
    return due;
  });

/** It is paid, or will be once the queue is sent. */
export async function dropRecurringDue(outletId: string, paid: RecurringLink): Promise<void> {
  await cache.edit(outletId, (known) =>
    known?.filter(
      ({ template_id, due_date }) => template_id !== paid.template_id || due_date !== paid.due_date,
    ),
  );
}

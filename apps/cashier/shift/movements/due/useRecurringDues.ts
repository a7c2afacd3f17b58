import { businessToday, daysBetween, outletClock } from '@meradin/domain/schedule/businessDay';
import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { clockNow } from '../../../api/http/serverClock';
import type { OutboxEntry } from '../../../api/outbox/queue/entry';
import { getLists, subscribe } from '../../../api/outbox/queue/lists';
import { getOutlet } from '../../../api/outlet/outlets';
import {
  getCachedRecurringDue,
  loadCachedRecurringDue,
  type RecurringDue,
  refreshRecurringDueCache,
  subscribeRecurringDue,
} from '../../../api/shift/recurringDue';
import { onCatalogStreamSignal } from '../../../api/stream/streamSignals';

export interface DueExpense extends RecurringDue {
  lateDays: number;
}

export const linkOf = ({ template_id, due_date }: Pick<RecurringDue, 'template_id' | 'due_date'>) =>
  `${template_id} ${due_date}`;

/** What is due on a business day, without what this till has paid and not sent yet; the oldest first. */
export function duesOn(
  today: string,
  dues: readonly RecurringDue[],
  queue: readonly OutboxEntry[],
): DueExpense[] {
  const paid = new Set(
    queue.flatMap((entry) =>
      (entry.kind === 'tillMovement' || entry.kind === 'expense') && entry.recurring
        ? [linkOf(entry.recurring)]
        : [],
    ),
  );
  return dues
    .filter((due) => due.due_date <= today && !paid.has(linkOf(due)))
    .map((due) => ({ ...due, lateDays: daysBetween(due.due_date, today) - 1 }))
    .sort((a, b) => a.due_date.localeCompare(b.due_date) || a.name.localeCompare(b.name));
}

/**
 * What a payment settles though nobody pressed its tile: the same kind of cost and the same sum. The oldest of several
 * dates; of two costs that are alike, neither. Wages settle nothing: two people may earn the same.
 */
export function dueMeant(
  dues: readonly DueExpense[],
  paid: { categoryId: string | undefined; isWages: boolean; amountMinor: number },
): DueExpense | null {
  const { categoryId, amountMinor } = paid;
  if (paid.isWages) return null;
  const alike = dues.filter(
    ({ category_id, amount_minor }) =>
      category_id === categoryId && amount_minor === amountMinor && amountMinor > 0,
  );
  const [oldest] = alike;
  return oldest && alike.every(({ template_id }) => template_id === oldest.template_id) ? oldest : null;
}

const NONE: readonly RecurringDue[] = [];

/** Asked anew whenever somebody pays out cash: another till may have paid it. */
export function useRecurringDues(
  outletId: string,
  isWanted: boolean,
  /** Paid out of the drawer, or from elsewhere. */
  from: 'drawer' | 'elsewhere' = 'drawer',
): DueExpense[] {
  useEffect(() => {
    if (!isWanted) return;
    const refresh = () => refreshRecurringDueCache(outletId);
    void loadCachedRecurringDue(outletId).then(refresh);
    return onCatalogStreamSignal('drawer_changed', () => void refresh());
  }, [outletId, isWanted]);
  const dues = useSyncExternalStore(subscribeRecurringDue, () => getCachedRecurringDue(outletId) ?? NONE);
  const { queue } = useSyncExternalStore(subscribe, getLists);
  return useMemo(() => {
    if (!isWanted) return [];
    const clock = outletClock(getOutlet(outletId));
    const own = dues.filter(({ payment_source }) => (payment_source === 'drawer') === (from === 'drawer'));
    return duesOn(businessToday(clockNow(), clock), own, queue);
  }, [dues, queue, outletId, isWanted, from]);
}

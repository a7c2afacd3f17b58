import type { SeenBill } from '@meradin/wire/bills/seenBill';
import { findActiveTab } from './tabsCache';
import type { ActiveTab } from './tabsView';

/** What this till knows of an open bill that somebody ends, or had `shown` them. The server ends nothing else. */
export function seenBill(orderId: string, shown?: ActiveTab): SeenBill | undefined {
  const tab = shown ?? findActiveTab(orderId);
  if (!tab) return undefined;
  const rounds = [...new Set(tab.lines.map(({ batch_id }) => batch_id))];
  return { rounds, paid_minor: tab.paid_to_date_minor };
}

import type { SeenBill } from '@meradin/wire/bills/seenBill';
import { findActiveTab } from './tabsCache';

/** What this till knows of an open bill that somebody ends: the server ends nothing else. */
export function seenBill(orderId: string): SeenBill | undefined {
  const tab = findActiveTab(orderId);
  if (!tab) return undefined;
  const rounds = [...new Set(tab.lines.map(({ batch_id }) => batch_id))];
  return { rounds, paid_minor: tab.paid_to_date_minor };
}

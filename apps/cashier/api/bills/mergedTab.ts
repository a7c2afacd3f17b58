import type { PaidAhead } from '@meradin/wire/bills/orders';
import type { ActiveTab } from './tabsView';

/** Guests who sat apart have one bill now: the lines and the money of both. */
export function withAbsorbed(tab: ActiveTab, source: ActiveTab): ActiveTab {
  // The server may have put them together already, while this till still shows the other bill from its own writes.
  const batches = new Set(tab.lines.map(({ batch_id }) => batch_id));
  if (source.lines.some(({ batch_id }) => batch_id && batches.has(batch_id))) return tab;
  const paid = tab.paid_to_date_minor + source.paid_to_date_minor;
  return {
    ...tab,
    status: paid > 0 ? 'partial_paid' : tab.status,
    guest_count: (tab.guest_count ?? 0) + (source.guest_count ?? 0) || null,
    paid_to_date_minor: paid,
    paid_ahead: aheadOnBoth(tab.paid_ahead, source.paid_ahead),
    paid_in_full: false,
    deposit_event_ids: [...(tab.deposit_event_ids ?? []), ...(source.deposit_event_ids ?? [])],
    bill_check_total_minor: null,
    lines: [...tab.lines, ...source.lines],
  };
}

function aheadOnBoth(one: PaidAhead | undefined, other: PaidAhead | undefined): PaidAhead | undefined {
  if (!one || !other) return one ?? other;
  return {
    open_debt_amount: one.open_debt_amount + other.open_debt_amount,
    payments: [...one.payments, ...other.payments],
  };
}

import { formatIDR } from '@meradin/domain/money/formatIDR';
import {
  fetchActiveTabs,
  getCachedActiveTabs,
  loadActiveTabs,
  refreshActiveTabs,
} from '../../../api/bills/tabsCache';
import type { ActiveTab } from '../../../api/bills/tabsView';
import type { Translate } from '../../../i18n/translate';
import { withTimeout } from '../../../kit/load/withTimeout';
import { platformQueueLabel } from '../../../order/salesPlatform';

export interface OpenBills {
  /** "saved": the server could not be asked, and other tills may have changed them since. */
  source: 'live' | 'saved' | 'unknown';
  /** Null when unknown. */
  tabs: readonly ActiveTab[] | null;
}

/** Whoever wants to count waits no longer for a slow server. It checks the bills again when the shift is closed. */
const PATIENCE_MS = 1_000;

/** Tells the open bills of an outlet as far as they can be known now, and again once a slow server has answered. */
export async function readOpenTabsForClose(outletId: string, tell: (bills: OpenBills) => void) {
  let isLive = false;
  const live = fetchActiveTabs(outletId).then((tabs) => {
    isLive = true;
    tell({ source: 'live', tabs });
  });
  try {
    return await withTimeout(live, PATIENCE_MS);
  } catch {
    await loadActiveTabs(outletId);
  }
  const tabs = getCachedActiveTabs(outletId);
  if (tabs && !isLive) tell({ source: 'saved', tabs });
  return live.catch(() => !tabs && tell({ source: 'unknown', tabs }));
}

/** What the next shift begins with: bills come and go while the drawer is counted. */
export async function billsGoingOn(
  outletId: string,
  cancelled: readonly string[],
): Promise<readonly ActiveTab[]> {
  await withTimeout(refreshActiveTabs(outletId), PATIENCE_MS).catch(() => undefined);
  return (getCachedActiveTabs(outletId) ?? []).filter(({ id }) => !cancelled.includes(id));
}

/** Its money can't be taken back with the close. */
export const isPartPaid = (tab: ActiveTab): boolean => tab.paid_to_date_minor > 0;

const KNOWN_TYPES: Partial<Record<string, string>> = {
  dine_in: 'fulfillment.dine_in',
  takeaway: 'fulfillment.takeaway',
  delivery: 'fulfillment.delivery',
};

/** "Meja 5", or "Bawa pulang 0012". */
export function billName(
  tab: Pick<ActiveTab, 'table_code' | 'fulfillment_type' | 'order_number'> &
    Partial<Pick<ActiveTab, 'sales_platform' | 'platform_order_ref'>>,
  t: Translate,
): string {
  const code = tab.table_code?.trim();
  if (code) return t('sellCart.tableTpl', { code });
  const typeKey = KNOWN_TYPES[tab.fulfillment_type ?? ''];
  const type = platformQueueLabel(tab.sales_platform, tab.platform_order_ref) ?? (typeKey && t(typeKey));
  return [type, tab.order_number].filter(Boolean).join(' ');
}

const NAMED = 4;

/** One line that names the bills; null when there are none. */
export function openTabNamesLine(tabs: readonly ActiveTab[], t: Translate): string | null {
  if (tabs.length === 0) return null;
  const names = tabs
    .slice(0, NAMED)
    .map((tab) =>
      [billName(tab, t), isPartPaid(tab) && t('closeShift.openTabPartPaid')].filter(Boolean).join(' '),
    );
  const more = tabs.length > NAMED ? [t('closeShift.openTabMoreTpl', { n: tabs.length - NAMED })] : [];
  return [...names, ...more].join(' · ');
}

const COUNT_KEYS: Partial<Record<string, string>> = {
  dine_in: 'closeShift.openTabsCountTpl',
  takeaway: 'closeShift.openTabsCountTakeaway',
  delivery: 'closeShift.openTabsCountDelivery',
};

/** "3 bon masih terbuka", by what they have in common. */
export function openTabCountLine(tabs: readonly ActiveTab[], t: Translate): string {
  const types = new Set(tabs.map((tab) => tab.fulfillment_type ?? ''));
  const key = (types.size === 1 && COUNT_KEYS[[...types][0]!]) || 'closeShift.openTabsCountAny';
  return t(key, { n: tabs.length });
}

/** What was decided about a bill is told by its name and what is left to pay. */
export interface DecidedBill {
  name: string;
  amount: number;
}

/** "3 bon diteruskan: Meja 5 (Rp 85.000), Meja 7 (Rp 40.000)"; null when there are none. */
export function carriedSummaryLine(bills: readonly DecidedBill[], t: Translate): string | null {
  const [first] = bills;
  if (!first) return null;
  const named = bills
    .slice(0, NAMED)
    .map(({ name, amount }) => `${name} (${formatIDR(amount).replaceAll(' ', '\u00a0')})`);
  if (bills.length === 1) return t('closeShift.summary.carriedOneTpl', { bill: named[0]! });
  const more = bills.length > NAMED ? [t('closeShift.openTabMoreTpl', { n: bills.length - NAMED })] : [];
  return t('closeShift.summary.carriedListTpl', {
    count: bills.length,
    bills: [...named, ...more].join(', '),
  });
}

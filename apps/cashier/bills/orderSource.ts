import type { Translate } from '../i18n/translate';

const WAITER_NAME_MAX = 18;

export interface SourceBadge {
  label: string;
  tone: 'green' | 'navy';
}

/** Who took an order down, if it wasn't the cashier: the guests themselves, or a waiter. */
export function orderSourceBadge(
  source: string,
  waiterName: string | undefined,
  t: Translate,
): SourceBadge | null {
  if (source === 'qr_self_order') return { label: t('tableOrders.source.qr'), tone: 'green' };
  if (source === 'site') return { label: t('siteRequests.badge'), tone: 'green' };
  if (source !== 'waiter') return null;
  const name = elide(waiterName?.trim() ?? '');
  const label = name ? t('tableOrders.source.waiterNamed', { name }) : t('tableOrders.source.waiter');
  return { label, tone: 'navy' };
}

/** By whole characters, so that no emoji is cut in half. */
function elide(name: string): string {
  const characters = [...name];
  if (characters.length <= WAITER_NAME_MAX) return name;
  return `${characters.slice(0, WAITER_NAME_MAX).join('').trimEnd()}…`;
}

/*
 * Builds the texts for an order placed at a table, one pair for the inbox and a single line for
 * the toast. Both name the place in the same way and word an order taken by a waiter differently
 * from one by a guest.
 */
import type { Translate } from '../../i18n/translate';

interface OrderedLine {
  quantity: string | number;
  kitchenState?: string;
  /** Missing for an ordinary dish. */
  kind?: string;
}

export interface QrOrderFacts {
  code?: string | null;
  source: string;
  orderNumber?: string;
  /** Who took the order at the table. */
  waiterLabel?: string;
  /**
   * May be missing; the title is then the place alone, with neither count nor amount.
   */
  detail?: { lines: readonly OrderedLine[]; amount: number };
}

/** A weighed dish counts as one. */
export const qrItemCount = (lines: readonly OrderedLine[]): number =>
  lines
    .filter(({ kitchenState, kind }) => kitchenState !== 'cancelled' && (!kind || kind === 'item'))
    .map(({ quantity }) => Number(quantity))
    .reduce((sum, quantity) => sum + (Number.isInteger(quantity) ? Math.max(1, quantity) : 1), 0);

const whereText = (t: Translate, code?: string | null) =>
  code ? t('notif.qr.tableTpl', { code }) : t('notif.qr.noTableShort');

export function qrNoticeText(t: Translate, order: QrOrderFacts, money: (amount: number) => string) {
  const { detail, orderNumber: no } = order;
  const where = whereText(t, order.code);
  let title = where;
  if (detail) {
    // Quantities of '2' and '0.4' give 3. Cancelled lines and lines of a kind other than 'item'
    // don't count.
    const n = qrItemCount(detail.lines);
    const items = t('order.itemCountTpl', { n });
    title = t('notif.qr.titleTpl', { where, items, amount: money(detail.amount) });
  }
  if (order.source === 'waiter') {
    // An empty label also falls back to the general word, which `??` would not do.
    const who = order.waiterLabel || t('tableOrders.source.waiter');
    return { title, body: no ? t('notif.qr.waiterBodyTpl', { who, no }) : who };
  }
  return { title, body: no ? t('notif.qr.bodyTpl', { no }) : t('notif.qr.body') };
}

export function qrToastText(t: Translate, code: string | null | undefined, source: string): string {
  const where = whereText(t, code);
  return source === 'waiter' ? t('notif.qr.waiterToastTpl', { where }) : t('notif.qr.toastTpl', { where });
}

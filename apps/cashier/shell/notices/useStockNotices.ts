/*
 * Turns low-stock alerts into notifications and toasts. Each new list of inputs is reduced against
 * the levels held in a ref, and what comes out is named, grouped and then told notice by notice. A
 * sold-out notice is toasted and goes no further; the others are pushed as notifications, with a
 * toast on top where the caller asks for it. The levels live as long as the mounted hook, so a
 * fresh mount starts by seeding them.
 */
import type { LowStockAlertInput } from '@meradin/domain/stock/lowStockInputs';
import { useEffect, useEffectEvent, useRef } from 'react';
import { peekBoolPref } from '../../api/outlet/settingsPrefs';
import { useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { useToast } from '../../kit/toast/useToast';
import { pushNotification } from './notifications';
import {
  groupStockNotices,
  type NotifiedLevels,
  reduceLowStock,
  type StockAlertFacts,
  type StockNotice,
  stockAlertItemId,
  stockAlertsToShow,
} from './stockAlerts';

const TOAST = { tone: 'warn', ms: 4000, kind: 'news' } as const;

interface Stock {
  inputs: readonly LowStockAlertInput[];
  lookUp: (alertId: string) => StockAlertFacts | undefined;
  nameOfItem: (itemId: string) => string | undefined;
  /** The server has said what there is. Until then it is what the device remembers, perhaps of yesterday. */
  isHeard: boolean;
  /** Tablets show a toast, too. */
  toastAll?: boolean;
}

/** Tells what runs out from now on; what had run out before the screen opened is no news. */
export function useStockNotices(stock: Stock): void {
  const t = useT();
  const toast = useToast();
  const notified = useRef<NotifiedLevels | null>(null);
  const wasHeard = useRef(stock.isHeard);

  // An effect event, so it reads the newest lookUp, nameOfItem and t without their being
  // dependencies: a new function alone doesn't start another pass.
  const look = useEffectEvent((inputs: readonly LowStockAlertInput[], isHeard: boolean) => {
    // A list from the device and one from the server aren't compared: the switch drops the levels,
    // and this pass only seeds.
    if (wasHeard.current !== isHeard) notified.current = null;
    wasHeard.current = isHeard;
    const seedOnly = notified.current === null || !peekBoolPref('notif.lowStock', true);
    const { alerts, notified: next } = reduceLowStock(inputs, notified.current ?? new Map(), { seedOnly });
    // Stored with the preference off, too, so the levels keep up with the stock in silence.
    notified.current = next;
    const unnamed = t('notif.lowstock.unnamed');
    const named = stockAlertsToShow(alerts, stock.lookUp, unnamed);
    for (const notice of groupStockNotices(named, (id) => stock.nameOfItem(id) || unnamed)) {
      if (notice.kind === 'soldOut') {
        toast.show(soldOutText(t, notice), TOAST);
        continue;
      }
      // `left` wins even when it is 0. Facts with only quantity 3 give 3, and an alert that lookUp
      // doesn't know gives 0.
      const { left, quantity = 0 } = stock.lookUp(notice.itemId) ?? {};
      const text = noticeText(t, notice, left ?? quantity);
      pushNotification({
        id: `low:${notice.itemId}`,
        kind: 'low_stock',
        ...text,
        createdAt: Date.now(),
        action: { type: 'open_stock', itemId: stockAlertItemId(notice.itemId) },
      });
      if (stock.toastAll) {
        const said = notice.level === 'out' ? soldOutText(t, notice) : `${text.title} — ${text.body}`;
        toast.show(said, TOAST);
      }
    }
  });

  useEffect(() => {
    // An empty list neither seeds the levels nor replaces them.
    if (stock.inputs.length > 0) look(stock.inputs, stock.isHeard);
  }, [stock.inputs, stock.isHeard]);
}

const soldOutText = (t: Translate, { name, sizes }: StockNotice) =>
  sizes > 1
    ? t('notif.lowstock.sizesOutToastTpl', { name, n: sizes })
    : t('notif.lowstock.outToastTpl', { name });

function noticeText(t: Translate, { name, level, sizes }: StockNotice, left: string | number) {
  if (level === 'low') {
    return {
      title: t('notif.lowstock.lowTitle'),
      body: t('notif.lowstock.lowBodyTpl', { name, n: left }),
    };
  }
  const title = t('notif.lowstock.outTitle');
  return sizes > 1
    ? { title, body: t('notif.lowstock.sizesOutBodyTpl', { name, n: sizes }) }
    : { title, body: t('notif.lowstock.outBodyTpl', { name }) };
}

/*
 * Turns waiter_call signals for one outlet into a notification, a toast and a sound.
 */
import { useEffect, useEffectEvent } from 'react';
import { clockNow } from '../api/http/serverClock';
import { type OrderStreamSignal, onOrderStreamSignal } from '../api/stream/streamSignals';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { playNewOrderSound } from '../shell/newOrderChime';
import { pushNotification } from '../shell/notices/notifications';

/** Long enough to look up from what one is doing. */
const SHOWN_MS = 15_000;

/** Says at which table somebody is wanted. Who doesn't look finds it behind the bell. */
export function useWaiterCalls(outletId: string | undefined): void {
  const t = useT();
  const toast = useToast();
  // As an effect event it reads the current t and toast, so the subscription below depends on
  // outletId alone.
  const tell = useEffectEvent(({ tableId = '', tableCode: table, reason, at = '' }: OrderStreamSignal) => {
    const what = reason === 'bill' ? 'bill' : 'call';
    const text = table ? t(`meja.waiterCall.${what}`, { table }) : t(`meja.waiterCall.${what}NoTable`);
    // The id is made of table and reason, so a second call for the bill at one table shares its
    // row, while a plain call gets another. A missing or unreadable time parses to NaN, and the
    // clock steps in.
    pushNotification({
      id: `waiter ${tableId} ${what}`,
      kind: 'waiter_call',
      title: text,
      body: '',
      createdAt: Date.parse(at) || clockNow(),
    });
    toast.show(text, { tone: 'warn', wrap: true, ms: SHOWN_MS, kind: 'mustAct' });
    void playNewOrderSound();
  });
  useEffect(
    () =>
      onOrderStreamSignal((where, signal) => {
        if (where === outletId && signal.kind === 'waiter_call') tell(signal);
      }),
    [outletId],
  );
}

/*
 * Turns events from outside React into toasts. The components draw nothing and work only while
 * mounted: mounting subscribes, unmounting unsubscribes. Their shared hook builds the message when
 * an event arrives, so the text is in the language of that moment.
 */
import { useEffect, useEffectEvent } from 'react';
import { useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import type { ToastOptions } from '../../kit/toast/createToaster';
import { useToast } from '../../kit/toast/useToast';

/** Of the subject that knows of the event. */
type Subscribe<T> = (listener: (event: T) => void) => () => void;

function useToastOn<T>(
  subscribe: Subscribe<T>,
  say: (t: Translate, event: T) => [message: string, options: ToastOptions],
): void {
  const t = useT();
  const toast = useToast();
  const show = useEffectEvent((event: T) => toast.show(...say(t, event)));
  // The effect event sees the latest translator and props without being a dependency. A caller
  // that passes a new subscribe function on each render would drop and renew its subscription each
  // time.
  useEffect(() => subscribe((event) => show(event)), [subscribe]);
}

/** The kitchen must look for these tickets at the till. */
export function KitchenReceiptFallbackNotice(props: { subscribe: Subscribe<readonly string[]> }) {
  useToastOn(props.subscribe, (t, stations) => [
    t('printerSettings.station.toast.fallback', { name: stations.join(', ') }),
    { tone: 'warn', kind: 'mustAct' },
  ]);
  return null;
}

export function CustomerLinkDroppedNotice(props: { subscribe: Subscribe<unknown> }) {
  useToastOn(props.subscribe, (t) => [
    t('toast.customerLinkDropped'),
    { tone: 'warn', ms: 6000, kind: 'mustAct' },
  ]);
  return null;
}

export function ReceiptPhotoNotQueuedNotice(props: { subscribe: Subscribe<string>; capacity: number }) {
  // Any reason but 'full' gets the general failure text, without the capacity.
  useToastOn(props.subscribe, (t, reason) => [
    reason === 'full'
      ? t('receiptPhoto.notQueuedFullTpl', { n: props.capacity })
      : t('receiptPhoto.notQueuedFailed'),
    { tone: 'warn', ms: 6000, kind: 'mustAct' },
  ]);
  return null;
}

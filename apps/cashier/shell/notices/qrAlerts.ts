import {
  getNotifications,
  markRead,
  type NotificationAction,
  pushNotification,
  updateNotification,
} from './notifications';

export const QR_ALERT_COOLDOWN_MS = 90_000;

/** When each order was last told of, by the event stream and by asking the server. */
export interface QrAlertTimes {
  pushed: Map<string, number>;
  polled: Map<string, number>;
}

interface Text {
  title: string;
  body: string;
}

const justAlerted = (times: Map<string, number>, orderId: string, now: number) =>
  now - (times.get(orderId) ?? Number.NEGATIVE_INFINITY) < QR_ALERT_COOLDOWN_MS;

const notice = (id: string, text: Text, createdAt: number, action?: NotificationAction) =>
  ({ id, kind: 'qr_order', ...text, createdAt, action }) as const;

/** The event stream is quick but knows little; an order that was told of already is only noted again. */
export function qrPushNotify(
  orderId: string,
  text: Text,
  action: NotificationAction | undefined,
  now: number,
  times: QrAlertTimes,
): void {
  const fresh = !justAlerted(times.polled, orderId, now);
  times.pushed.set(orderId, now);
  pushNotification(notice(orderId, text, now, action), { fresh });
}

/** Asking the server brings dishes and amount. */
export function qrPollNotify(
  orderId: string,
  text: Text,
  action: NotificationAction | undefined,
  now: number,
  times: QrAlertTimes,
): 'alerted' | 'updated' {
  if (justAlerted(times.pushed, orderId, now)) {
    updateNotification(orderId, text);
    return 'updated';
  }
  times.polled.set(orderId, now);
  pushNotification({ ...notice(orderId, text, now, action), detailed: true });
  return 'alerted';
}

/** Orders that are no longer open need nobody's attention. */
export function qrSettleGone(
  times: Map<string, number>,
  open: ReadonlySet<string>,
  readAt: number,
): string[] {
  const gone = new Set([...times.keys()].filter((id) => !open.has(id)));
  for (const { kind, readAt: read, action } of getNotifications()) {
    if (kind === 'qr_order' && read === null && action?.type === 'resume_tab' && !open.has(action.orderId)) {
      gone.add(action.orderId);
    }
  }
  for (const id of gone) {
    times.delete(id);
    markRead(id, readAt);
  }
  return [...gone];
}

export const isGuestOrderNumber = (orderNumber: string) => orderNumber.startsWith('Q-');

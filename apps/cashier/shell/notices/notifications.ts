import { createChannel } from '../../platform/createChannel';
import { createStore, useStore } from '../../platform/createStore';

export type NotificationAction =
  | { type: 'open_stock'; itemId: string }
  | { type: 'resume_tab'; orderId: string }
  | { type: 'open_account' }
  | { type: 'open_panel'; panel: string }
  | { type: 'open_goods' }
  | { type: 'open_site_requests' };

/** Stays in the inbox until it is read or dismissed, or the program ends. */
export interface InAppNotification {
  id: string;
  kind: 'low_stock' | 'qr_order' | 'waiter_call' | 'sync' | 'printer' | 'account' | 'estimate';
  title: string;
  body: string;
  createdAt: number;
  readAt: number | null;
  action?: NotificationAction;
}

const MOST = 50;

const list = createStore<readonly InAppNotification[]>([]);
const unreadOf = (all: readonly InAppNotification[]) => all.filter(({ readAt }) => readAt === null).length;

export const getNotifications = list.get;
export const unreadCount = () => unreadOf(list.get());
export const useNotifications = () => useStore(list);
export const useUnreadCount = () => useStore(list, unreadOf);

/** Without `fresh` one that is there already keeps its place, its time, and whether it was read. */
export function pushNotification(
  given: Omit<InAppNotification, 'readAt'>,
  { fresh = true }: { fresh?: boolean } = {},
): void {
  list.set((all) => {
    const old = all.find(({ id }) => id === given.id);
    const next: InAppNotification = {
      ...given,
      ...(old && !fresh ? { createdAt: old.createdAt, readAt: old.readAt } : { readAt: null }),
    };
    if (old && !fresh) return all.map((each) => (each === old ? next : each));
    return withinMost([next, ...all.filter((each) => each !== old)]);
  });
}

/** What is done leaves first: a busy evening must not push out what somebody still has to do. */
function withinMost(all: readonly InAppNotification[]): readonly InAppNotification[] {
  if (all.length <= MOST) return all;
  const leaving = all.findLast(({ readAt }) => readAt !== null) ?? all.at(-1);
  return all.filter((each) => each !== leaving);
}

function replace(old: InAppNotification, next: InAppNotification): void {
  list.set((all) => all.map((each) => (each === old ? next : each)));
}

export function markRead(id: string, readAt: number): void {
  const unread = list.get().find((each) => each.id === id && each.readAt === null);
  if (unread) replace(unread, { ...unread, readAt });
}

export function markAllRead(readAt: number): void {
  if (unreadCount() === 0) return;
  list.set((all) => all.map((each) => (each.readAt === null ? { ...each, readAt } : each)));
}

export const dismiss = (id: string) =>
  list.set((all) => (all.some((each) => each.id === id) ? all.filter((each) => each.id !== id) : all));

export const clearAll = () => list.set((all) => (all.length > 0 ? [] : all));

/** Heard by the till, which opens the stock or the bill that a notification is about. */
const opened = createChannel<NotificationAction>('notification opened');
export const onNotificationOpened = opened.subscribe;

export function openNotification({ id, action }: InAppNotification): void {
  markRead(id, Date.now());
  if (action) opened.emit(action);
}

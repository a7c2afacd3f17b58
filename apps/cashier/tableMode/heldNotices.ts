import { createStore, useStore } from '../platform/createStore';
import { getNotifications, type InAppNotification, useNotifications } from '../shell/notices/notifications';

/** One that comes again is news. */
const keyOf = ({ id, createdAt }: InAppNotification) => `${id} ${createdAt}`;
const unread = (all: readonly InAppNotification[]) => all.filter(({ readAt }) => readAt === null).map(keyOf);

let before: ReadonlySet<string> = new Set();
const held = createStore<ReadonlySet<string>>(before);

/** Guests get the device: what the staff have heard of until now is nothing new to them. */
export function noteNoticesBefore(): void {
  before = new Set(unread(getNotifications()));
  held.set(new Set());
}

/** The staff have it again. */
export function collectHeldNotices(): void {
  held.set(new Set(unread(getNotifications()).filter((key) => !before.has(key))));
}

export const dismissHeldNotices = () => held.set(new Set());

/** How many came meanwhile, and nobody has read. */
export function useHeldCount(): number {
  const keys = useStore(held);
  return unread(useNotifications()).filter((key) => keys.has(key)).length;
}

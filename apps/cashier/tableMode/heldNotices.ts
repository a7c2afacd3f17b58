import { clockNow } from '../api/http/serverClock';
import { createStore, useStore } from '../platform/createStore';
import { getNotifications, type InAppNotification, useNotifications } from '../shell/notices/notifications';

const held = createStore<ReadonlySet<string>>(new Set());
const isUnread = ({ readAt }: InAppNotification) => readAt === null;

/** The staff have the device again, which guests got at this time of its own clock. Notices go by the server's. */
export function collectHeldNotices(since: number): void {
  const from = since + clockNow() - Date.now();
  const came = getNotifications().filter((notice) => isUnread(notice) && notice.createdAt >= from);
  held.set(new Set(came.map(({ id }) => id)));
}

export const dismissHeldNotices = () => held.set(new Set());

/** How many came meanwhile, and nobody has read. */
export function useHeldCount(): number {
  const ids = useStore(held);
  return useNotifications().filter((notice) => isUnread(notice) && ids.has(notice.id)).length;
}

import { getNotifications, markRead } from './notifications';

/** Orders that are no longer open need nobody's attention. */
export function settleOrderNotices(goneIds: ReadonlySet<string>, readAt: number): void {
  for (const { id, readAt: read, action } of getNotifications()) {
    if (read === null && action?.type === 'resume_tab' && goneIds.has(action.orderId)) markRead(id, readAt);
  }
}

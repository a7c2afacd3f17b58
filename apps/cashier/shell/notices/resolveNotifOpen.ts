export type NotifOpening<Tab> = { kind: 'busy' | 'offline' | 'failed' | 'gone' } | { kind: 'open'; tab: Tab };

export const isBusyWithOtherTab = (activeTabId: string | null, targetId: string) =>
  Boolean(activeTabId) && activeTabId !== targetId;

/** What a tap on the notice of an order leads to. `tabs` is null when the open bills could not be read. */
export function resolveNotifOpen<Tab extends { id: string }>(
  activeTabId: string | null,
  targetId: string,
  tabs: readonly Tab[] | null,
  offline: boolean,
): NotifOpening<Tab> {
  if (isBusyWithOtherTab(activeTabId, targetId)) return { kind: 'busy' };
  if (!tabs) return { kind: offline ? 'offline' : 'failed' };
  const tab = tabs.find(({ id }) => id === targetId);
  return tab ? { kind: 'open', tab } : { kind: 'gone' };
}

const REFUSALS: Partial<Record<NotifOpening<never>['kind'], string>> = {
  busy: 'notif.open.busy',
  offline: 'notif.open.offline',
  failed: 'orders.loadError',
};

export const notifOpenRefusalKey = (outcome: NotifOpening<unknown>) => REFUSALS[outcome.kind];

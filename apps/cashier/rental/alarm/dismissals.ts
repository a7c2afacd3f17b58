import { createStore } from '../../platform/createStore';

/** Alarms that somebody has silenced on this device, each up to the second at which it rang. */
const silenced = createStore<ReadonlyMap<string, number>>(new Map());

export const subscribeAlarmDismiss = silenced.subscribe;

/** Undefined for an alarm that nobody has silenced. It rings again once it is due later than that. */
export const dismissedThrough = (alarmId: string): number | undefined => silenced.get().get(alarmId);

export function dismissAlarms(alarmIds: readonly string[], nowSec: number): void {
  if (alarmIds.length === 0) return;
  silenced.set((known) => {
    const next = new Map(known);
    for (const id of alarmIds) next.set(id, Math.max(nowSec, known.get(id) ?? 0));
    return next;
  });
}

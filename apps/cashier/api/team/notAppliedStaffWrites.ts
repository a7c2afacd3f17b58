import { createStore, useStore } from '../../platform/createStore';

/** Changes of service staff that came too late: the server has a later one. Until the screen that made them asks. */
const notApplied = createStore<ReadonlyMap<string, string>>(new Map());

/** With the person's name. */
export const markStaffWriteNotApplied = (clientEventId: string, name = '') =>
  notApplied.set((marked) => new Map([...marked, [clientEventId, name]]));

/** Says so once. */
export function takeStaffWriteNotApplied(clientEventId: string): boolean {
  const isMarked = notApplied.get().has(clientEventId);
  if (isMarked) notApplied.set((marked) => new Map([...marked].filter(([id]) => id !== clientEventId)));
  return isMarked;
}

export const useStaffWritesNotApplied = () => useStore(notApplied);

import { createStore, useStore } from '../platform/createStore';

/** The line that took the latest tap on the menu; `count` tells one tap on it from the next. */
const added = createStore({ lineId: '', count: 0 });

export const noteAdded = (lineId: string) => added.set(({ count }) => ({ lineId, count: count + 1 }));
export const useLastAdded = () => useStore(added);
/** 0 but for that line. */
export const useAddedMark = (lineId: string) =>
  useStore(added, (last) => (last.lineId === lineId ? last.count : 0));

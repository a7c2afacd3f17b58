import { afterPaint } from '../platform/afterPaint';
import { createStore, useStore } from '../platform/createStore';

/** The line that took the latest tap on the menu; `count` tells one tap on it from the next. */
const added = createStore({ lineId: '', count: 0 });

/** The same, once the line is there to be marked. */
const marked = createStore(added.get());

export function noteAdded(lineId: string): void {
  added.set(({ count }) => ({ lineId, count: count + 1 }));
  afterPaint(() => marked.set(added.get()));
}
export const useLastAdded = () => useStore(added);
/** 0 but for that line. */
export const useAddedMark = (lineId: string) =>
  useStore(marked, (last) => (last.lineId === lineId ? last.count : 0));

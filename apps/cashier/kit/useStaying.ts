import { useEffect, useLayoutEffect, useReducer, useRef } from 'react';

/** So long the finger may still be there that pressed what has gone. */
export const STAYS_MS = 3_000;

export interface Staying<Item> {
  key: string;
  item: Item;
  /** When it left the list; null as long as it is on it. */
  goneAt: number | null;
}

/** What has left a list keeps its place for a moment: nothing else is pressed there by mistake. */
export function withGone<Item>(
  before: readonly Staying<Item>[],
  items: readonly Item[],
  keyOf: (item: Item) => string,
  at: number,
): Staying<Item>[] {
  const now = items.map((item): Staying<Item> => ({ key: keyOf(item), item, goneAt: null }));
  const keys = new Set(now.map(({ key }) => key));
  before.forEach((row, place) => {
    const goneAt = row.goneAt ?? at;
    if (!keys.has(row.key) && at - goneAt < STAYS_MS) now.splice(place, 0, { ...row, goneAt });
  });
  return now;
}

/** A list whose rows have buttons: draw what is gone without them. */
export function useStaying<Item>(
  items: readonly Item[],
  keyOf: (item: Item) => string,
): readonly Staying<Item>[] {
  const [, drawAgain] = useReducer((count: number) => count + 1, 0);
  const last = useRef<readonly Staying<Item>[]>([]);
  const shown = withGone(last.current, items, keyOf, performance.now());
  useLayoutEffect(() => {
    last.current = shown;
  });
  const firstGone = Math.min(...shown.flatMap(({ goneAt }) => goneAt ?? []));
  useEffect(() => {
    if (firstGone === Number.POSITIVE_INFINITY) return;
    const ending = setTimeout(drawAgain, firstGone + STAYS_MS - performance.now());
    return () => clearTimeout(ending);
  }, [firstGone]);
  return shown;
}

/** Those that were there keep their order, whatever has become of them; newcomers follow. */
export function inTheirPlaces<Item>(
  before: readonly Staying<Item>[],
  items: readonly Item[],
  keyOf: (item: Item) => string,
  at: number,
): Staying<Item>[] {
  const now = new Map(items.map((item) => [keyOf(item), item]));
  const known = before.map(({ key, item, goneAt }): Staying<Item> => {
    const found = now.get(key);
    now.delete(key);
    return found ? { key, item: found, goneAt: null } : { key, item, goneAt: goneAt ?? at };
  });
  return [...known, ...[...now].map(([key, item]): Staying<Item> => ({ key, item, goneAt: null }))];
}

/** For a list that is open only until somebody has chosen from it: nothing in it moves until then. */
export function useFixedPlaces<Item>(
  items: readonly Item[],
  keyOf: (item: Item) => string,
): readonly Staying<Item>[] {
  const last = useRef<readonly Staying<Item>[]>([]);
  const shown = inTheirPlaces(last.current, items, keyOf, performance.now());
  useLayoutEffect(() => {
    last.current = shown;
  });
  return shown;
}

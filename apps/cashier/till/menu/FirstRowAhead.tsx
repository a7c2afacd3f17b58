import { createContext, type ReactNode, startTransition, useEffect, useLayoutEffect, useMemo } from 'react';
import type { CatalogProduct } from '../../catalog/catalogProduct';
import { afterPaint } from '../../platform/afterPaint';
import { type SellFilter, useSellFilter } from './sellFilter';

/** What a search has found, as long as the list doesn't have it. */
export const FirstRow = createContext<readonly CatalogProduct[] | undefined>(undefined);

/**
 * What a search finds shows in the first row at once. The list follows when that is on the screen: drawn before, it would
 * keep it back.
 */
export function FirstRowAhead(props: {
  /** What the list was chosen by. */
  filter: SellFilter;
  columns: number;
  /** How many products the list shows. */
  places: number;
  choose: (by: SellFilter, most: number) => readonly CatalogProduct[];
  follow: (typed: SellFilter) => void;
  goToTop: () => void;
  children: ReactNode;
}) {
  const { filter, columns, places, choose, follow, goToTop } = props;
  const typed = useSellFilter();
  const isBehind = typed !== filter;
  const firstRow = useMemo(
    () => (isBehind ? choose(typed, columns).slice(0, columns) : undefined),
    [isBehind, choose, typed, columns],
  );
  const hasRoom = firstRow !== undefined && firstRow.length > 0 && firstRow.length <= places;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another search begins at the top.
  useLayoutEffect(goToTop, [typed]);
  useLayoutEffect(() => {
    if (isBehind && !hasRoom) follow(typed);
  }, [isBehind, hasRoom, typed, follow]);
  useEffect(() => {
    if (isBehind && hasRoom) return afterPaint(() => startTransition(() => follow(typed)));
  }, [isBehind, hasRoom, typed, follow]);
  return <FirstRow value={firstRow}>{props.children}</FirstRow>;
}

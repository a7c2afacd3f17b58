import { useEffect, useRef } from 'react';
import type { FlatList, ViewToken } from 'react-native';
import { useLastAdded } from '../../cart/lastAdded';
import type { CartLine } from '../../order/cartLine';

/** Brings a line into sight when a tap on the menu changed it; one that is in sight stays where it is. */
export function useShowAdded(lines: readonly CartLine[]) {
  const list = useRef<FlatList<CartLine>>(null);
  const inSight = useRef<ReadonlySet<string>>(new Set());
  const wanted = useRef('');
  const { lineId, count } = useLastAdded();

  const show = () => {
    const index = lines.findIndex(({ id }) => id === wanted.current);
    if (index < 0) return;
    if (index === lines.length - 1) list.current?.scrollToEnd({ animated: false });
    else list.current?.scrollToIndex({ index, viewPosition: 0.5, animated: false });
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: only a tap moves the list, not another change of it.
  useEffect(() => {
    wanted.current = inSight.current.has(lineId) ? '' : lineId;
    show();
  }, [count]);

  const watching = useRef({
    viewabilityConfig: { itemVisiblePercentThreshold: 90 },
    onViewableItemsChanged: ({ viewableItems }: { viewableItems: ViewToken<CartLine>[] }) => {
      inSight.current = new Set(viewableItems.map(({ item }) => item.id));
      if (inSight.current.has(wanted.current)) wanted.current = '';
    },
  });
  // Once more when it is laid out: only then a new line has its place, and its height.
  return { ref: list, onContentSizeChange: show, ...watching.current };
}

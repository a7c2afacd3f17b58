import { useEffect, useRef } from 'react';
import type { FlatList, ViewToken } from 'react-native';
import type { CartLine } from '../order/cartLine';
import { useLastAdded } from './lastAdded';

/** Brings a line into sight when a tap on the menu changed it; one that is in sight stays where it is. */
export function useShowAdded(lines: readonly CartLine[]) {
  const list = useRef<FlatList<CartLine>>(null);
  const inSight = useRef<ReadonlySet<string>>(new Set());
  const { lineId, count } = useLastAdded();
  const toEnd = useRef(false);

  // biome-ignore lint/correctness/useExhaustiveDependencies: only a tap moves the list, not another change of it.
  useEffect(() => {
    const index = lines.findIndex(({ id }) => id === lineId);
    if (index < 0 || inSight.current.has(lineId)) return;
    // A new line isn't laid out yet.
    if (index === lines.length - 1) toEnd.current = true;
    else list.current?.scrollToIndex({ index, viewPosition: 0.5, animated: false });
  }, [count]);

  const props = useRef({
    onContentSizeChange: () => {
      if (toEnd.current) list.current?.scrollToEnd({ animated: false });
      toEnd.current = false;
    },
    // Lines far below have no place yet: the estimate brings them near enough to be drawn.
    onScrollToIndexFailed: ({ index, averageItemLength }: { index: number; averageItemLength: number }) =>
      list.current?.scrollToOffset({ offset: index * averageItemLength, animated: false }),
    viewabilityConfig: { itemVisiblePercentThreshold: 90 },
    onViewableItemsChanged: ({ viewableItems }: { viewableItems: ViewToken<CartLine>[] }) => {
      inSight.current = new Set(viewableItems.map(({ item }) => item.id));
    },
  });
  return { ref: list, ...props.current };
}

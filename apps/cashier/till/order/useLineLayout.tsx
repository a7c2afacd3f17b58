import { memo, useEffect, useState } from 'react';
import { type CellRendererProps, View } from 'react-native';
import { useCart } from '../../cart/cartStore';
import type { CartLine } from '../../order/cartLine';
import { LineItemRow } from './LineItemRow';

/** Of a line whose name and options don't take a second row. */
const USUAL_HEIGHT = 56;

/**
 * Draws lines and knows where each one stands, so that the list can jump to lines that it hasn't drawn yet. A line is
 * as high as it was when it was last seen.
 */
export function useLineLayout() {
  const [{ forgetHeights, ...layout }] = useState(createLineLayout);
  const epoch = useCart((cart) => cart.epoch);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another order has other lines.
  useEffect(() => forgetHeights, [epoch]);
  return layout;
}

function createLineLayout() {
  const heights = new Map<string, number>();
  let known: { lines: Lines; offsets: readonly number[] } | undefined;
  /** Where each line begins, and last where they all end. */
  const offsetsOf = (lines: Lines): readonly number[] => {
    if (known?.lines === lines) return known.offsets;
    const offsets = [0];
    for (let at = 0; at < lines.length; at++)
      offsets.push(offsets[at]! + (heights.get(lines[at]!.id) ?? USUAL_HEIGHT));
    known = { lines, offsets };
    return offsets;
  };
  const keepHeight = (lineId: string, height: number) => {
    heights.set(lineId, height);
    known = undefined;
  };
  return {
    forgetHeights: () => heights.clear(),
    CellRendererComponent: Cell,
    renderItem: ({ item, index }: { item: CartLine; index: number }) => (
      <View onLayout={({ nativeEvent }) => keepHeight(item.id, nativeEvent.layout.height)}>
        <LineItemRow line={item} first={index === 0} />
      </View>
    ),
    getItemLayout(lines: Lines | null | undefined, index: number) {
      const offsets = offsetsOf(lines ?? []);
      const offset = offsets[index] ?? 0;
      return { length: (offsets[index + 1] ?? offset) - offset, offset, index };
    },
  };
}

type Lines = ArrayLike<CartLine>;

/** The list draws every cell anew whenever one changes. */
const Cell = memo(
  ({ cellKey: _, index: _at, item: _line, ...view }: CellRendererProps<CartLine>) => <View {...view} />,
  (before, now) => before.item === now.item && before.index === now.index,
);

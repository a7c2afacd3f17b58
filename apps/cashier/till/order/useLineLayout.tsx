import { useMemo } from 'react';
import { View } from 'react-native';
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
  const epoch = useCart((cart) => cart.epoch);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another order has other lines.
  return useMemo(() => {
    const heights = new Map<string, number>();
    const heightOf = (line: CartLine) => heights.get(line.id) ?? USUAL_HEIGHT;
    return {
      renderItem: ({ item, index }: { item: CartLine; index: number }) => (
        <View onLayout={({ nativeEvent }) => heights.set(item.id, nativeEvent.layout.height)}>
          <LineItemRow line={item} first={index === 0} />
        </View>
      ),
      getItemLayout: (lines: ArrayLike<CartLine> | null | undefined, index: number) => {
        let offset = 0;
        for (let at = 0; at < index; at++) offset += heightOf(lines![at]!);
        return { length: heightOf(lines![index]!), offset, index };
      },
    };
  }, [epoch]);
}

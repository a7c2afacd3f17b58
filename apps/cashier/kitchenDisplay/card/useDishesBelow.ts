import { useReducer, useRef } from 'react';
import type { LayoutChangeEvent } from 'react-native';

/** The button that names them lies over the last that would be seen. */
export const REST_HEIGHT = 48;

/** How many dishes of a card lie below the board's edge. `visible`: so much of the card is in sight. */
export function useDishesBelow(visible: number | undefined) {
  const tops = useRef(new Map<string, number>());
  const lines = useRef(new Map<string, { block: string; bottom: number }>());
  const [, draw] = useReducer((times: number) => times + 1, 0);
  // Of a card that is whole in sight nobody has to know.
  const measured = () => visible !== undefined && draw();
  const note = (key: string, { nativeEvent: { layout } }: LayoutChangeEvent) => {
    if (tops.current.get(key) === layout.y) return;
    tops.current.set(key, layout.y);
    measured();
  };
  const above = (tops.current.get('body') ?? 0) + (tops.current.get('dishes') ?? 0);
  const isBelow = ({ block, bottom }: { block: string; bottom: number }) =>
    above + (tops.current.get(block) ?? 0) + bottom > (visible ?? Number.POSITIVE_INFINITY) - REST_HEIGHT;
  return {
    below: visible === undefined ? 0 : [...lines.current.values()].filter(isBelow).length,
    onBody: (event: LayoutChangeEvent) => note('body', event),
    onDishes: (event: LayoutChangeEvent) => note('dishes', event),
    onBlock: (block: string, event: LayoutChangeEvent) => note(block, event),
    onLine: (id: string, block: string, { nativeEvent: { layout } }: LayoutChangeEvent) => {
      const bottom = layout.y + layout.height;
      if (lines.current.get(id)?.bottom === bottom) return;
      lines.current.set(id, { block, bottom });
      measured();
    },
    /** A line that was cancelled or moved no longer counts. */
    keep: (ids: ReadonlySet<string>) => {
      for (const id of lines.current.keys()) if (!ids.has(id)) lines.current.delete(id);
    },
  };
}

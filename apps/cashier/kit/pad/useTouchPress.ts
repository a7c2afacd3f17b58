import { useRef } from 'react';
import type { GestureResponderEvent } from 'react-native';

/** A finger that moves further than this scrolls. */
const SLACK = 12;
/** A browser makes a click of a touch some time later. */
const CLICK_DELAY_MS = 400;

const place = ({ nativeEvent }: GestureResponderEvent) => {
  const { pageX = 0, pageY = 0 } = nativeEvent.changedTouches[0] ?? {};
  return { x: pageX, y: pageY };
};

/**
 * Who types with two thumbs puts one down before the other is up, and neither touch becomes a press then. So each
 * touch counts by itself; `onPress` remains for mouse and screen reader.
 */
export function useTouchPress(press: () => void) {
  const start = useRef<{ x: number; y: number } | null>(null);
  const endedAt = useRef(Number.NEGATIVE_INFINITY);
  const end = () => {
    start.current = null;
    endedAt.current = Date.now();
  };
  return {
    touch: {
      onTouchStart: (event: GestureResponderEvent) => {
        start.current = place(event);
      },
      onTouchEnd: (event: GestureResponderEvent) => {
        const from = start.current;
        const to = place(event);
        end();
        if (from && Math.hypot(to.x - from.x, to.y - from.y) <= SLACK) press();
      },
      onTouchCancel: end,
    },
    onPress: () => {
      if (!start.current && Date.now() - endedAt.current > CLICK_DELAY_MS) press();
    },
  };
}

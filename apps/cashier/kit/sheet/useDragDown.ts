import { useMemo, useRef, useState } from 'react';
import { PanResponder } from 'react-native';

const CLOSES_FROM = 48;

/** For the handle of a sheet: the sheet follows the finger down, and closes when let go far enough. */
export function useDragDown(onClose: () => void) {
  const [dragged, setDragged] = useState(0);
  const close = useRef(onClose);
  close.current = onClose;
  const { panHandlers } = useMemo(
    () =>
      PanResponder.create({
        onStartShouldSetPanResponder: () => true,
        onPanResponderMove: (_event, { dy }) => setDragged(Math.max(0, dy)),
        onPanResponderRelease: (_event, { dy }) => {
          setDragged(0);
          if (dy >= CLOSES_FROM) close.current();
        },
        onPanResponderTerminate: () => setDragged(0),
      }),
    [],
  );
  return { dragged, panHandlers };
}

import { type ReactNode, type RefObject, useMemo, useRef } from 'react';
import { PanResponder, Platform, View, type ViewStyle } from 'react-native';

/** Less is still a tap. */
const MOVES_FROM = 5;

export interface DragHandlers {
  /** With its upper left corner, in pixels from that of the room. */
  onMove: (at: { left: number; top: number }) => void;
  onDrop: () => void;
  onCancel: () => void;
}

/** Can be carried away with a finger; what lies in it is still pressed as ever. */
export function Draggable(props: {
  drag: DragHandlers;
  /** The room, on which it lands. */
  floor: RefObject<View | null>;
  /** It lies in a row that scrolls sideways: a finger that moves along the row doesn't lift it. */
  inRow?: boolean;
  children: ReactNode;
}) {
  const { floor, inRow = false } = props;
  const shown = useRef(props.drag);
  shown.current = props.drag;
  const view = useRef<View>(null);
  const responder = useMemo(() => {
    let from: { x: number; y: number } | null = null;
    return PanResponder.create({
      onMoveShouldSetPanResponderCapture: (_event, { dx, dy }) =>
        inRow ? Math.abs(dy) > MOVES_FROM && Math.abs(dy) > Math.abs(dx) : Math.hypot(dx, dy) > MOVES_FROM,
      onPanResponderGrant: () => {
        from = null;
        view.current?.measureInWindow((x, y) =>
          floor.current?.measureInWindow((left, top) => {
            from = { x: x - left, y: y - top };
          }),
        );
      },
      onPanResponderMove: (_event, { dx, dy }) =>
        from && shown.current.onMove({ left: from.x + dx, top: from.y + dy }),
      onPanResponderRelease: () => shown.current.onDrop(),
      onPanResponderTerminate: () => shown.current.onCancel(),
      onPanResponderTerminationRequest: () => false,
    });
  }, [inRow, floor]);
  return (
    // A browser would scroll instead of letting it go along.
    <View
      ref={view}
      {...responder.panHandlers}
      style={Platform.OS === 'web' && ({ touchAction: inRow ? 'pan-x' : 'none' } as ViewStyle)}
    >
      {props.children}
    </View>
  );
}

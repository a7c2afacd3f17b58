import { type ComponentRef, useLayoutEffect, useRef, useState } from 'react';
import type { LayoutChangeEvent, View } from 'react-native';

/**
 * How wide the view is that gets `place`. It is known before anybody sees the view, so that a figure which fills its
 * room has its size from the start; `usual` is only for where nothing is laid out.
 */
export function useRoom(usual: number) {
  const ref = useRef<ComponentRef<typeof View>>(null);
  const [room, setRoom] = useState(0);
  useLayoutEffect(() => setRoom(ref.current?.offsetWidth ?? 0), []);
  const onLayout = ({ nativeEvent }: LayoutChangeEvent) => setRoom(Math.floor(nativeEvent.layout.width));
  return { room: room || usual, place: { ref, onLayout } };
}

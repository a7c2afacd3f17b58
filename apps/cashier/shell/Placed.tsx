import { type ReactNode, useEffect, useRef } from 'react';
import { View } from 'react-native';
import type { Anchor } from './tablet/ProfileButton';

/** Tells where its child stands in the window; null once it is gone. */
export function Placed({
  onPlace,
  children,
}: {
  onPlace: ((at: Anchor | null) => void) | undefined;
  children: ReactNode;
}) {
  const frame = useRef<View>(null);
  const tell = () =>
    frame.current?.measureInWindow((x, y, width, height) => onPlace?.({ x, y, width, height }));
  useEffect(() => () => onPlace?.(null), [onPlace]);
  // Buttons beside it come and go, which moves it without a new layout of its own.
  useEffect(() => void tell());
  return (
    <View ref={frame} onLayout={tell}>
      {children}
    </View>
  );
}

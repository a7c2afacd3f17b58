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
  useEffect(() => () => onPlace?.(null), [onPlace]);
  return (
    <View
      ref={frame}
      onLayout={() =>
        frame.current?.measureInWindow((x, y, width, height) => onPlace?.({ x, y, width, height }))
      }
    >
      {children}
    </View>
  );
}

import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { noteOpening, useCalm } from './calm';
import { NoticesHereContext } from './Notice';

/**
 * The room above the views that notices take. What stands below them stays where it is as long as somebody taps there.
 * Where no notice is to be seen (`isHere`), they stay mounted and know what they have read.
 */
export function NoticeRoom({ isHere = true, children }: { isHere?: boolean; children: ReactNode }) {
  const moves = useCalm() || !isHere;
  // As the keyboard goes, all below finds its place again, and the notices with it.
  useLayoutEffect(() => {
    if (isHere) noteOpening();
  }, [isHere]);
  const room = useRef<View>(null);
  const [height, keep] = useState<number | null>(null);
  useLayoutEffect(() => keep(moves ? null : (room.current?.getBoundingClientRect().height ?? null)), [moves]);
  return (
    <NoticesHereContext value={isHere}>
      <View ref={room} style={height !== null && { height, overflow: 'hidden' }}>
        <View>{children}</View>
      </View>
    </NoticesHereContext>
  );
}

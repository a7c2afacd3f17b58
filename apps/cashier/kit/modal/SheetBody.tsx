import { type ReactNode, useLayoutEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { KeyboardScrollView } from '../keyboard/KeyboardScrollView';
import { PadRoomContext, usePadRoom } from '../pad/padRoom';
import { useThemeOnly } from '../theme/useTheme';

interface Padding {
  paddingHorizontal: number;
  paddingBottom: number;
}

/** The scrolling part of a sheet. Lines show where its content is cut. */
export function SheetBody(props: {
  padding?: Padding | false;
  head?: ReactNode;
  /** Nothing stands above and below it: keys get another try. */
  isWide?: boolean;
  /** The keys in it don't fit. */
  onTight?: () => void;
  children: ReactNode;
}) {
  const theme = useThemeOnly();
  const { padding } = props;
  const { room, height, contentHeight, frameProps, onContentLayout } = usePadRoom(props.isWide);
  const { onTight } = props;
  // biome-ignore lint/correctness/useExhaustiveDependencies: it is told once
  useLayoutEffect(() => {
    if (room.isTight) onTight?.();
  }, [room.isTight]);
  // Without the room below the line: it comes and goes with the line, which would then come and go with it for ever.
  const cut = contentHeight + (padding ? padding.paddingBottom : 0) > height + 1;
  return (
    <KeyboardScrollView
      {...frameProps}
      style={[styles.body, { borderColor: cut ? theme.surfaceBorder : 'transparent' }]}
      contentContainerStyle={[padding, padding && cut && !props.head && !room.isTight && styles.belowLine]}
    >
      <View onLayout={onContentLayout}>
        {props.head}
        <PadRoomContext value={room}>{props.children}</PadRoomContext>
      </View>
    </KeyboardScrollView>
  );
}

const styles = StyleSheet.create({
  belowLine: { paddingTop: 12 },
  body: { flexGrow: 0, flexShrink: 1, borderTopWidth: 1, borderBottomWidth: 1 },
});

import { type ReactNode, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { KeyboardScrollView } from '../keyboard/KeyboardScrollView';
import { PadRoomContext, usePadRoom } from '../pad/padRoom';
import { useThemeOnly } from '../theme/useTheme';

interface Padding {
  paddingHorizontal: number;
  paddingBottom: number;
}

/** The scrolling part of a sheet. Lines show where its content is cut. */
export function SheetBody({ padding, children }: { padding?: Padding | false; children: ReactNode }) {
  const theme = useThemeOnly();
  // Without the room below the line: it comes and goes with the line, which would then come and go with it for ever.
  const [contentHeight, setContentHeight] = useState(0);
  const [height, setHeight] = useState(0);
  const cut = contentHeight + (padding ? padding.paddingBottom : 0) > height + 1;
  const content = useRef<View>(null);
  const room = usePadRoom(content, contentHeight, height);
  return (
    <KeyboardScrollView
      style={[styles.body, { borderColor: cut ? theme.surfaceBorder : 'transparent' }]}
      contentContainerStyle={[padding, padding && cut && styles.belowLine]}
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
    >
      <View ref={content} onLayout={({ nativeEvent }) => setContentHeight(nativeEvent.layout.height)}>
        <PadRoomContext value={room}>{children}</PadRoomContext>
      </View>
    </KeyboardScrollView>
  );
}

const styles = StyleSheet.create({
  belowLine: { paddingTop: 12 },
  body: { flexGrow: 0, flexShrink: 1, borderTopWidth: 1, borderBottomWidth: 1 },
});

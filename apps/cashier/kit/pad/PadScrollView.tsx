import { useRef, useState } from 'react';
import { type ScrollViewProps, StyleSheet, View } from 'react-native';
import { KeyboardScrollView } from '../keyboard/KeyboardScrollView';
import { PadRoomContext, usePadRoom } from './padRoom';

/** Scrolls only what is left once its keys have made room: all of them can be pressed at once. */
export function PadScrollView({ children, contentContainerStyle, ...props }: ScrollViewProps) {
  const content = useRef<View>(null);
  const [contentHeight, setContentHeight] = useState(0);
  const [height, setHeight] = useState(0);
  const room = usePadRoom(content, contentHeight, height);
  return (
    <KeyboardScrollView
      {...props}
      contentContainerStyle={styles.whole}
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
    >
      <View
        ref={content}
        style={[styles.whole, contentContainerStyle]}
        onLayout={({ nativeEvent }) => setContentHeight(nativeEvent.layout.height)}
      >
        <PadRoomContext value={room}>{children}</PadRoomContext>
      </View>
    </KeyboardScrollView>
  );
}

const styles = StyleSheet.create({ whole: { flexGrow: 1 } });

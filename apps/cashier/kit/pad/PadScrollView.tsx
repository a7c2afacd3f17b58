import { type ScrollViewProps, StyleSheet, View } from 'react-native';
import { KeyboardScrollView } from '../keyboard/KeyboardScrollView';
import { PadRoomContext, usePadRoom } from './padRoom';

/** Scrolls only what is left once its keys have made room: all of them can be pressed at once. */
export function PadScrollView({
  children,
  contentContainerStyle,
  within,
  ...props
}: ScrollViewProps & { within?: number }) {
  const { room, frameProps, onContentLayout } = usePadRoom(false, within);
  return (
    <KeyboardScrollView {...props} {...frameProps} contentContainerStyle={styles.whole}>
      <View onLayout={onContentLayout} style={[styles.whole, contentContainerStyle]}>
        <PadRoomContext value={room}>{children}</PadRoomContext>
      </View>
    </KeyboardScrollView>
  );
}

const styles = StyleSheet.create({ whole: { flexGrow: 1 } });

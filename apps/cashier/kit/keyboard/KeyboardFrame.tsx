import { type ReactNode, useRef, useState } from 'react';
import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useNoModalAbove } from '../modal/appModalStack';
import { useKeyboardTop } from './useKeyboardTop';

/** A browser makes room for its keyboard by itself. */
export const screenKeyboardBehavior = (platform: string) => (platform === 'web' ? undefined : 'padding');

/** The frame of a screen with text fields: its content ends where the keyboard begins. */
export function KeyboardFrame(props: { children: ReactNode; style?: StyleProp<ViewStyle>; testID?: string }) {
  const frame = useRef<View>(null);
  // Only the part of the keyboard that covers the frame counts. Bars around it may come and go with the keyboard.
  const [end, setEnd] = useState(0);
  const keyboardTop = useKeyboardTop();
  // The keyboard of a sheet above is no reason to lay out all below it anew.
  const isOwn = useNoModalAbove() && Platform.OS !== 'web';
  return (
    <View
      ref={frame}
      collapsable={false}
      testID={props.testID ?? 'keyboard-frame'}
      onLayout={() => frame.current?.measureInWindow((_x, y, _width, height) => setEnd(y + height))}
      style={[styles.frame, props.style]}
    >
      <View
        style={[
          styles.fill,
          { paddingBottom: isOwn && keyboardTop !== null ? Math.max(0, end - keyboardTop) : 0 },
        ]}
      >
        {props.children}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({ frame: { flexGrow: 1, flexShrink: 1, minHeight: 0 }, fill: { flex: 1 } });

import { type ReactNode, useRef, useState } from 'react';
import {
  KeyboardAvoidingView,
  Platform,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { useNoModalAbove } from '../modal/appModalStack';

/** A browser makes room for its keyboard by itself. */
export const screenKeyboardBehavior = (platform: string) => (platform === 'web' ? undefined : 'padding');

/** The frame of a screen with text fields: its content ends where the keyboard begins. */
export function KeyboardFrame(props: { children: ReactNode; style?: StyleProp<ViewStyle>; testID?: string }) {
  const frame = useRef<View>(null);
  // Only the part of the keyboard that covers the frame counts, which may begin below a top bar.
  const [top, setTop] = useState(0);
  // The keyboard of a sheet above is no reason to lay out all below it anew.
  const enabled = useNoModalAbove();
  return (
    <View
      ref={frame}
      collapsable={false}
      testID={props.testID ?? 'keyboard-frame'}
      onLayout={() => frame.current?.measureInWindow((_x, y) => setTop(Math.max(0, Math.round(y))))}
      style={[styles.frame, props.style]}
    >
      <KeyboardAvoidingView
        enabled={enabled}
        behavior={screenKeyboardBehavior(Platform.OS)}
        keyboardVerticalOffset={top}
        style={styles.fill}
      >
        {props.children}
      </KeyboardAvoidingView>
    </View>
  );
}

const styles = StyleSheet.create({ frame: { flexGrow: 1, flexShrink: 1, minHeight: 0 }, fill: { flex: 1 } });

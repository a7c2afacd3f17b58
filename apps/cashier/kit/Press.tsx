import { type ReactNode, useRef } from 'react';
import {
  type GestureResponderEvent,
  Platform,
  Pressable,
  type PressableStateCallbackType,
  type Role,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';

export interface PressState extends PressableStateCallbackType {
  focused?: boolean;
  hovered?: boolean;
}

export interface PressProps {
  onPress?: (event: GestureResponderEvent) => void;
  onLongPress?: (event: GestureResponderEvent) => void;
  onPressIn?: (event: GestureResponderEvent) => void;
  onPressOut?: (event: GestureResponderEvent) => void;
  delayLongPress?: number;
  disabled?: boolean;
  /** What it is called for people who don't see it; needed when it shows no text. */
  label?: string;
  hint?: string;
  role?: Role;
  selected?: boolean;
  checked?: boolean | 'mixed';
  busy?: boolean;
  expanded?: boolean;
  /** Points by which the touch area reaches beyond the drawing. */
  reach?: number | { top?: number; bottom?: number; left?: number; right?: number };
  /** False keeps it out of the keyboard's order, such as a backdrop. */
  focusable?: boolean;
  testID?: string;
  style?: StyleProp<ViewStyle> | ((state: PressState) => StyleProp<ViewStyle>);
  children?: ReactNode | ((state: PressState) => ReactNode);
}

const isWeb = Platform.OS === 'web';

/** Everything that can be pressed. */
export function Press({ onPress, reach, label, role = 'button', children, ...props }: PressProps) {
  const byPointer = useRef(false);
  const slop = typeof reach === 'number' ? { top: reach, bottom: reach, left: reach, right: reach } : reach;

  function press(event: GestureResponderEvent) {
    // A tapped button must not keep the focus: the Enter at the end of a scanned barcode would press it again.
    if (isWeb && byPointer.current) {
      byPointer.current = false;
      (event.currentTarget as unknown as HTMLElement | null)?.blur?.();
    }
    onPress?.(event);
  }

  const notePointer = () => {
    byPointer.current = true;
  };

  return (
    <Pressable
      {...(isWeb ? { onPointerDown: notePointer } : undefined)}
      onPress={onPress && press}
      onLongPress={props.onLongPress}
      onPressIn={props.onPressIn}
      onPressOut={props.onPressOut}
      delayLongPress={props.delayLongPress}
      disabled={props.disabled}
      focusable={props.focusable}
      tabIndex={props.focusable === false ? -1 : undefined}
      hitSlop={slop}
      role={role}
      aria-label={label}
      accessibilityHint={props.hint}
      aria-disabled={props.disabled || undefined}
      aria-selected={props.selected}
      aria-checked={props.checked}
      aria-busy={props.busy}
      aria-expanded={props.expanded}
      testID={props.testID}
      style={props.style as StyleProp<ViewStyle>}
    >
      {(state) => (
        <>
          {isWeb && slop && !props.disabled ? <WebReach slop={slop} /> : null}
          {typeof children === 'function' ? children(state) : children}
        </>
      )}
    </Pressable>
  );
}

/** The browser ignores `hitSlop`: an invisible area inside the pressable takes those touches. */
function WebReach({ slop }: { slop: { top?: number; bottom?: number; left?: number; right?: number } }) {
  return (
    <View
      style={[
        styles.reach,
        {
          top: -(slop.top ?? 0),
          bottom: -(slop.bottom ?? 0),
          left: -(slop.left ?? 0),
          right: -(slop.right ?? 0),
        },
      ]}
    />
  );
}

const styles = StyleSheet.create({ reach: { position: 'absolute' } });

import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface RowPressProps {
  onPress?: () => void;
  onLongPress?: () => void;
  /** A long press lifts it and the finger carries it on: whoever carries it gives the focus back. */
  isLifted?: boolean;
  /** What it stands for, where a place shows one thing after another. A press that began on the one before does nothing. */
  about?: string;
  disabled?: boolean;
  testID?: string | undefined;
  /** What it is called for people who don't see it. */
  label?: string;
  /** What else they should hear of it. */
  hint?: string | undefined;
  style?: StyleProp<ViewStyle>;
  /** While it is pressed; else it fades. */
  shrinks?: boolean;
  children?: ReactNode;
}

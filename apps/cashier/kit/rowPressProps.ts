import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface RowPressProps {
  onPress?: () => void;
  onLongPress?: () => void;
  disabled?: boolean;
  /** What it is called for people who don't see it. */
  label?: string;
  style?: StyleProp<ViewStyle>;
  /** While it is pressed; else it fades. */
  shrinks?: boolean;
  children?: ReactNode;
}

/*
 * A square button of 44 by 44 with a cross, whose colours follow from `tone` and whose press is
 * left to the caller.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import { I } from '../icons/I';
import { Press } from '../Press';
import { useThemeOnly } from '../theme/useTheme';

export function ModalCloseButton(props: {
  onPress: () => void;
  /**
   * The button shows no text, so this is its only name for a screen reader.
   */
  accessibilityLabel: string;
  disabled?: boolean;
  /** "onStage" stands on a dark picture or gradient. */
  tone?: 'default' | 'danger' | 'onStage';
  /**
   * Applied last, so it can override the size, the background and the opacity.
   */
  style?: StyleProp<ViewStyle>;
}) {
  const { text, tonesRose } = useThemeOnly();
  // `onStage` has fixed colours because the picture behind it doesn't change with the theme.
  const look = {
    default: { background: 'transparent', icon: text },
    danger: { background: tonesRose.bg, icon: tonesRose.fg },
    onStage: { background: 'rgba(255,255,255,0.16)', icon: '#FFFFFF' },
  }[props.tone ?? 'default'];
  return (
    <Press
      label={props.accessibilityLabel}
      disabled={props.disabled}
      onPress={props.onPress}
      style={[
        { width: 44, height: 44, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
        { backgroundColor: look.background, opacity: props.disabled ? 0.5 : 1 },
        props.style,
      ]}
    >
      <I.X color={look.icon} />
    </Press>
  );
}

/*
 * Draws a bordered button with an optional icon before its text. The danger tone changes the
 * border, text and icon together, and without it the icon is a shade apart from the text. The
 * caller's style is laid over the button's own, so it wins where both set the same thing.
 */
import { type GestureResponderEvent, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import type { IconComponent } from '../icons/I';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { CONTROL } from '../theme/spacing';
import { useThemeOnly } from '../theme/useTheme';

/** The second button. In a row it grows as high as the main one beside it. */
export function GhostButton(props: {
  /**
   * A plain string, because it is also what is read out when there is no `accessibilityLabel`.
   */
  children: string;
  onPress?: (event: GestureResponderEvent) => void;
  icon?: IconComponent;
  tone?: 'danger';
  accessibilityLabel?: string;
  testID?: string;
  /**
   * Passed on to `Press`, unlike `inactive`, which changes nothing but the opacity.
   */
  disabled?: boolean;
  /** Looks unavailable but still answers, so that it can say what is missing. */
  inactive?: boolean;
  style?: StyleProp<ViewStyle>;
}) {
  const theme = useThemeOnly();
  const { icon: Icon } = props;
  const danger = props.tone === 'danger';
  const ink = danger ? theme.tonesRose.fg : theme.text;
  return (
    <Press
      label={props.accessibilityLabel ?? props.children}
      onPress={props.onPress}
      disabled={props.disabled}
      testID={props.testID}
      style={[
        styles.button,
        {
          backgroundColor: theme.surface,
          borderColor: danger ? theme.tonesRose.border : theme.chipBorder,
        },
        (props.disabled || props.inactive) && styles.disabled,
        props.style,
      ]}
    >
      {Icon && <Icon size={18} color={danger ? ink : theme.textSub} />}
      <Text numberOfLines={3} style={[styles.label, { color: ink }]}>
        {props.children}
      </Text>
    </Press>
  );
}

/**
 * The height is a minimum, so a long label can wrap: three lines of 19, with padding of 5 and a
 * border of 1.5 above and below, come to 70.
 */
const styles = StyleSheet.create({
  button: {
    minHeight: CONTROL.md,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingVertical: 5,
    paddingHorizontal: 16,
    borderRadius: 14,
    borderWidth: 1.5,
  },
  disabled: { opacity: 0.45 },
  label: { flexShrink: 1, fontSize: 15, lineHeight: 19, fontWeight: '600', textAlign: 'center' },
});

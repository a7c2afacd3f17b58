import { StyleSheet, View } from 'react-native';
import { Gradient } from '../Gradient';
import { Icon } from '../icons/Icon';
import { Spinner } from '../motion/Spinner';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { ACCENT_GRADIENT } from '../theme/phonePalettes';
import { themedStyles, usePhoneTheme } from '../theme/phoneTheme';

export type BtnVariant = 'primary' | 'warning' | 'dark' | 'tonal' | 'danger' | 'ghost';

const getStyles = themedStyles((pt) => ({
  inks: {
    primary: pt.onAccent,
    warning: pt.onAccent,
    dark: pt.onInk,
    tonal: pt.acInk,
    danger: pt.dangerInk,
    ghost: pt.ink,
  } satisfies Record<BtnVariant, string>,
  fills: StyleSheet.create({
    primary: {},
    // Deep enough for white text in every scheme.
    warning: { backgroundColor: '#B45309' },
    dark: { backgroundColor: pt.inkFill },
    tonal: { backgroundColor: pt.acSoft },
    danger: { backgroundColor: pt.dangerSoft },
    ghost: { backgroundColor: pt.surface, borderWidth: 1.5, borderColor: pt.borderStrong },
  } satisfies Record<BtnVariant, object>),
}));

/** The phone's button. One `primary` a screen. */
export function Btn(props: {
  label: string;
  onPress?: () => void;
  variant?: BtnVariant;
  icon?: string;
  full?: boolean;
  disabled?: boolean;
  loading?: boolean;
  testID?: string;
}) {
  const { fontDisplay } = usePhoneTheme();
  const { inks, fills } = getStyles();
  const variant = props.variant ?? 'primary';
  const ink = inks[variant];
  return (
    <Press
      label={props.label}
      onPress={props.onPress}
      disabled={props.disabled || props.loading}
      busy={props.loading}
      testID={props.testID}
      style={[styles.frame, fills[variant], props.full && styles.full, props.disabled && styles.disabled]}
    >
      {variant === 'primary' && <Gradient colors={ACCENT_GRADIENT} style={StyleSheet.absoluteFill} />}
      <View style={styles.content}>
        {props.loading ? (
          <Spinner size={18} color={ink} track="transparent" />
        ) : (
          <>
            {props.icon && <Icon name={props.icon} size={18} sw={2.2} color={ink} />}
            <Text
              style={[
                styles.label,
                variant === 'primary' && styles.main,
                { color: ink, fontFamily: fontDisplay },
              ]}
            >
              {props.label}
            </Text>
          </>
        )}
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  frame: {
    minHeight: 52,
    borderRadius: 14,
    overflow: 'hidden',
    alignSelf: 'flex-start',
    justifyContent: 'center',
  },
  full: { alignSelf: 'stretch' },
  disabled: { opacity: 0.5 },
  content: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingVertical: 6,
    paddingHorizontal: 18,
  },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '700', textAlign: 'center', flexShrink: 1 },
  main: { fontSize: 16 },
});

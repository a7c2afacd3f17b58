import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { fmtIDR, fmtNum } from '../format/money';
import { Gradient } from '../Gradient';
import type { IconComponent } from '../icons/I';
import { Spinner } from '../motion/Spinner';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { CONTROL } from '../theme/spacing';
import { useThemeOnly } from '../theme/useTheme';

/** Deep enough for white text. */
export const DANGER_GRADIENT = ['#E11D48', '#BE123C'] as const;

export interface PrimaryCtaProps {
  label: string;
  /** Whole rupiah, drawn after the label: what the press will take. */
  amount?: number;
  /** Below the label, in small. */
  sub?: string;
  onPress?: () => void;
  disabled?: boolean;
  /** Looks unavailable but still answers, so that it can say what is missing. */
  inactive?: boolean;
  busy?: boolean;
  icon?: IconComponent;
  /** Behind the label, for what leads on. */
  iconAfter?: IconComponent;
  size?: 'lg' | 'md';
  tone?: 'brand' | 'danger';
  testID?: string;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
}

/** What to press next. One a screen. */
export function PrimaryCta({
  label,
  amount,
  icon: Icon,
  iconAfter: IconAfter,
  busy,
  size = 'lg',
  tone = 'brand',
  ...props
}: PrimaryCtaProps) {
  const theme = useThemeOnly();
  const off = props.disabled || props.inactive;
  const priced = amount === undefined ? label : `${label} ${fmtIDR(amount)}`;
  const ink = props.disabled ? theme.textMuted : props.inactive ? theme.textSub : theme.gradients.onBrand;
  return (
    <Press
      label={props.accessibilityLabel ?? (props.sub ? `${priced}, ${props.sub}` : priced)}
      onPress={props.onPress}
      disabled={props.disabled || busy}
      busy={busy}
      testID={props.testID}
      // Also while it can't be pressed it is seen as a button, on white paper and on the tray.
      style={[styles.frame, { minHeight: CONTROL[size], backgroundColor: theme.surfaceBorder }, props.style]}
    >
      {!off && (
        <Gradient
          colors={tone === 'danger' ? DANGER_GRADIENT : theme.gradients.brand}
          style={StyleSheet.absoluteFill}
        />
      )}
      <View style={[styles.content, size === 'md' && styles.tighter]}>
        {busy ? (
          <Spinner size={18} color={ink} track={off ? undefined : 'rgba(255,255,255,0.35)'} />
        ) : (
          Icon && <Icon size={size === 'lg' ? 20 : 18} color={ink} strokeWidth={2} />
        )}
        <Text
          numberOfLines={props.sub ? 4 : 3}
          style={[styles.label, size === 'md' && styles.smaller, { color: ink }]}
        >
          {label}
          {amount !== undefined && (
            <>
              <Text style={styles.symbol}>{' Rp\u00a0'}</Text>
              {fmtNum(amount)}
            </>
          )}
          {props.sub && <Text style={styles.sub}>{`\n${props.sub}`}</Text>}
        </Text>
        {IconAfter && !busy && <IconAfter size={20} color={ink} />}
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  frame: { borderRadius: 14, overflow: 'hidden', justifyContent: 'center' },
  content: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingVertical: 6,
    paddingHorizontal: 20,
  },
  tighter: { paddingHorizontal: 16 },
  label: { flexShrink: 1, fontSize: 16, lineHeight: 20, fontWeight: '700', textAlign: 'center' },
  symbol: { fontWeight: '500', opacity: 0.9 },
  sub: { fontSize: 12.5, lineHeight: 16, fontWeight: '500' },
  smaller: { fontSize: 15, lineHeight: 19 },
});

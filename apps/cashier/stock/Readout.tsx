import { StyleSheet, View } from 'react-native';
import { Press } from '../kit/Press';
import { AmountText } from '../kit/pad/AmountText';
import { useIsPadTight } from '../kit/pad/padRoom';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { SubText, Text } from '../kit/text/Text';
import type { ToneGroup } from '../kit/theme/cashierTheme';
import { useThemeOnly } from '../kit/theme/useTheme';

/** A figure that the keys type into. */
export function Readout(props: {
  label: string;
  value: string;
  isEmpty: boolean;
  active: boolean;
  onPress: () => void;
  /** Takes less height, for what is typed less often. */
  isLow?: boolean;
}) {
  const theme = useThemeOnly();
  const isTight = useIsPadTight();
  const isLow = props.isLow || isTight;
  return (
    <Press
      label={`${props.label}, ${props.value}`}
      selected={props.active}
      onPress={props.onPress}
      onReach={props.onPress}
      style={[
        styles.tile,
        isLow && styles.low,
        { backgroundColor: props.active ? theme.surface : theme.chip },
        { borderColor: props.active ? theme.activeAccent : theme.chip },
      ]}
    >
      <SubText numberOfLines={1} style={styles.label}>
        {props.label}
      </SubText>
      <AmountText size={isLow ? 17 : 30} style={props.isEmpty && { color: theme.textMuted }}>
        {props.value}
      </AmountText>
    </Press>
  );
}

/** What follows from it. */
export function Result({ label, value, tone }: { label: string; value: string; tone?: ToneGroup }) {
  const theme = useThemeOnly();
  // Two tiles share a phone's width, and a difference must never lose its unit.
  const fitted = useIsPhone() && { fontSize: Math.min(22, Math.floor(232 / value.length)) };
  const isTight = useIsPadTight();
  const background = tone?.bg ?? theme.chip;
  const ink = tone && { color: tone.fg };
  return (
    <View
      role="status"
      aria-label={`${label}, ${value}`}
      style={[styles.tile, isTight && styles.low, { backgroundColor: background, borderColor: background }]}
    >
      <Text numberOfLines={1} style={[styles.label, ink ?? { color: theme.textSub }]}>
        {label}
      </Text>
      <Text
        numberOfLines={1}
        adjustsFontSizeToFit
        style={[styles.result, fitted, isTight && styles.lowResult, ink]}
      >
        {value}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  tile: {
    flex: 1,
    minWidth: 0,
    minHeight: 84,
    justifyContent: 'space-between',
    paddingVertical: 10,
    paddingHorizontal: 14,
    borderWidth: 2,
    borderRadius: 16,
  },
  low: { minHeight: 56, paddingVertical: 4 },
  lowResult: { fontSize: 17, lineHeight: 22 },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  result: { fontSize: 22, lineHeight: 34, fontWeight: '700', fontVariant: ['tabular-nums'] },
});

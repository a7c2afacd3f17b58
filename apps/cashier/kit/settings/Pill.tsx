/*
 * Sets a short word in a `PillFrame`, after an optional dot and an optional icon. Background and
 * content take their colours from one tone.
 */
import { StyleSheet, View } from 'react-native';
import type { IconComponent } from '../icons/I';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';
import { PillFrame } from './PillFrame';
import { type SettingsTone, toneTokens } from './settingsTone';

/** A short status word on its tone. */
export function Pill(props: {
  children: string;
  tone?: SettingsTone;
  dot?: boolean;
  icon?: IconComponent;
  /**
   * Without it the pill is the small one, 24 high; `md` makes it 28 and enlarges the text.
   */
  size?: 'sm' | 'md';
}) {
  const { bg, fg } = toneTokens(useThemeOnly(), props.tone);
  const { icon: Icon } = props;
  return (
    <PillFrame fill={bg} height={props.size === 'md' ? 28 : 24}>
      {props.dot && <View style={[styles.dot, { backgroundColor: fg }]} />}
      {Icon && <Icon size={14} color={fg} strokeWidth={2.1} />}
      <Text style={[styles.text, { color: fg }, props.size === 'md' && styles.larger]}>{props.children}</Text>
    </PillFrame>
  );
}

/**
 * `larger` comes last in the style list, so its sizes win while the weight of `text` stays.
 */
const styles = StyleSheet.create({
  dot: { width: 6, height: 6, borderRadius: 3 },
  text: { fontSize: 12, lineHeight: 16, fontWeight: '700' },
  larger: { fontSize: 13, lineHeight: 18 },
});

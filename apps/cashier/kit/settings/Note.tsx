/*
 * Sets a line of text beside an info icon on a tinted block. Background, icon and text take their
 * colours from the same tone, so they change together.
 */
import { StyleSheet, View } from 'react-native';
import { I } from '../icons/I';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';
import { type SettingsTone, toneTokens } from './settingsTone';

/** A remark among settings. */
export function Note({ children, tone }: { children: string; tone?: SettingsTone }) {
  const { bg, fg } = toneTokens(useThemeOnly(), tone);
  return (
    <View style={[styles.note, { backgroundColor: bg }]}>
      <I.Info size={17} color={fg} />
      <Text style={[styles.text, { color: fg }]}>{children}</Text>
    </View>
  );
}

/**
 * The text takes the width left by the icon, and so wraps beside it.
 */
const styles = StyleSheet.create({
  note: {
    flexDirection: 'row',
    gap: 10,
    paddingVertical: 11,
    paddingHorizontal: 14,
    borderRadius: 14,
    marginTop: 6,
    marginBottom: 12,
  },
  text: { flex: 1, fontSize: 13, lineHeight: 18 },
});

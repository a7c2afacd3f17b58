/*
 * Draws an error as a rose box with an icon and the text that the caller hands in.
 */
import { StyleSheet, View } from 'react-native';
import { I } from '../../kit/icons/I';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** Says what went wrong, above the button that tries again. */
export function AuthMessage({ children }: { children: string }) {
  const { bg, fg } = useThemeOnly().tonesRose;
  // The `alert` role lets a screen reader speak the text when it appears, without the focus moving
  // there.
  return (
    <View role="alert" style={[styles.message, { backgroundColor: bg }]}>
      <I.Info size={18} color={fg} />
      <Text style={[styles.text, { color: fg }]}>{children}</Text>
    </View>
  );
}

/**
 * `flex: 1` makes a long text wrap beside the icon.
 */
const styles = StyleSheet.create({
  message: {
    flexDirection: 'row',
    gap: 10,
    marginTop: 12,
    paddingVertical: 11,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  text: { flex: 1, fontSize: 14, lineHeight: 19, fontWeight: '500' },
});

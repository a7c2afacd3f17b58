import { StyleSheet, View } from 'react-native';
import type { IconComponent } from '../icons/I';
import { SubText } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';

/** In the place of a detail, beside a list of which nothing is open. */
export function NothingChosen({ icon: Icon, text }: { icon: IconComponent; text: string }) {
  const theme = useThemeOnly();
  return (
    <View style={styles.none}>
      <Icon size={28} color={theme.textMuted} />
      <SubText style={styles.hint}>{text}</SubText>
    </View>
  );
}

const styles = StyleSheet.create({
  none: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 8, padding: 32 },
  hint: { fontSize: 15, lineHeight: 21, textAlign: 'center' },
});

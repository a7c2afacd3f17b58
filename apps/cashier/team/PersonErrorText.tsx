import { StyleSheet } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { teamError } from './teamError';

export function PersonErrorText({ error, fallbackKey }: { error: unknown; fallbackKey?: string }) {
  const t = useT();
  const { tonesRose } = useThemeOnly();
  if (!error) return null;
  return (
    <Text role="alert" style={[styles.text, { color: tonesRose.fg, backgroundColor: tonesRose.bg }]}>
      {teamError(error, t, fallbackKey)}
    </Text>
  );
}

const styles = StyleSheet.create({
  text: { marginTop: 16, padding: 12, borderRadius: 14, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});

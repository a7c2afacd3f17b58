/*
 * Draws a small pressable link, a refresh icon followed by the translated retry text, both in the
 * brand colour of the theme. The handler is optional and goes straight on to Press. The link keeps
 * no state, so whoever draws it decides what a retry does.
 */
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../icons/I';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';

/** A small "try again" beside a message. */
export function RetryLink({ testID, onPress }: { testID: string; onPress?: () => void }) {
  const { brandText } = useThemeOnly();
  const t = useT();
  return (
    <Press testID={testID} onPress={onPress} reach={{ top: 8, bottom: 8 }} style={styles.link}>
      <I.Refresh size={15} color={brandText} strokeWidth={2.1} />
      <Text style={[styles.label, { color: brandText }]}>{t('load.retry')}</Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  link: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 28, paddingHorizontal: 8 },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
});

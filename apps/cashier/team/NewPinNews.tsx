/*
 * Shows a new PIN between two sentences, the second of which depends on whether the save is still
 * queued. The PIN is only a prop and isn't kept here, so it leaves the screen as soon as the
 * caller stops rendering this.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { BigPin } from './BigPin';

/** The only time that a saved PIN is shown. */
export function NewPinNews({ name, pin, isQueued }: { name: string; pin: string; isQueued: boolean }) {
  const t = useT();
  const { textSub } = useThemeOnly();
  const body = [styles.body, { color: textSub }];
  return (
    <View style={styles.news}>
      <Text style={body}>{t('team.pin.tellTpl', { name })}</Text>
      <BigPin pin={pin} />
      <Text style={body}>{t(isQueued ? 'team.pin.queuedTpl' : 'team.pin.onceOnly', { name })}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  news: { gap: 20, paddingBottom: 8 },
  body: { fontSize: 15, lineHeight: 22 },
});

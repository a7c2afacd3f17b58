/*
 * Fills the space it is given with a green check mark, a title and a hint that all has been sent.
 * It takes no props and checks nothing itself, so whoever renders it must already know that there
 * is nothing left to list.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { SubText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';

export function EmptyBoard() {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <View style={styles.middle}>
      <View style={[styles.circle, { backgroundColor: theme.tonesGreen.bg }]}>
        <I.Check size={32} color={theme.tonesGreen.fg} />
      </View>
      <Text style={styles.title}>{t('sync.state.allSent')}</Text>
      <SubText style={styles.body}>{t('sync.state.allSentHint')}</SubText>
    </View>
  );
}

/**
 * The container needs a parent with a height, as flex: 1 has nothing to centre in otherwise. The
 * radius of 36 is half of 72, which makes the square a circle.
 */
const styles = StyleSheet.create({
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 8, padding: 32 },
  circle: { width: 72, height: 72, borderRadius: 36, alignItems: 'center', justifyContent: 'center' },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700', textAlign: 'center', marginTop: 8 },
  body: { fontSize: 14, lineHeight: 20, textAlign: 'center', maxWidth: 320 },
});

import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';

export function BoardEmpty({ filtered = false }: { filtered?: boolean }) {
  const t = useT();
  const { textMuted } = useThemeOnly();
  return (
    <View style={styles.empty}>
      <I.Send size={32} color={textMuted} />
      <Text style={styles.title}>{t(filtered ? 'orders.board.colEmpty' : 'orders.board.empty')}</Text>
      {!filtered && <Text style={[styles.hint, { color: textMuted }]}>{t('orders.board.emptyHint')}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  empty: { alignItems: 'center', gap: 8, paddingTop: 96, paddingHorizontal: 24 },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '700', textAlign: 'center' },
  hint: { maxWidth: 320, fontSize: 14, lineHeight: 20, textAlign: 'center' },
});

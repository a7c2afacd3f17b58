import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** How many goods the sums above don't know, since nobody has said what they cost. */
export function CardNote({ uncosted }: { uncosted: number }) {
  const t = useT();
  const { tonesGold } = useThemeOnly();
  if (uncosted === 0) return null;
  return (
    <Text style={[styles.note, { color: tonesGold.fg }]}>
      {t('reports.margin.uncostedTpl', { n: uncosted })}
    </Text>
  );
}

const styles = StyleSheet.create({
  note: { paddingVertical: 8, fontSize: 13, lineHeight: 18, fontWeight: '600' },
});

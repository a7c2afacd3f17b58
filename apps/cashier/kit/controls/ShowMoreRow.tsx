/*
 * Draws a full row that says how many entries are still hidden and reports a press, leaving it to
 * the caller to lengthen the list.
 */
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { CONTROL } from '../theme/spacing';
import { useThemeOnly } from '../theme/useTheme';

/** The end of a list that `useListWindow` shortens. */
export function ShowMoreRow({ count, onPress }: { count: number; onPress: () => void }) {
  const theme = useThemeOnly();
  const t = useT();
  // Nothing hidden, nothing drawn, so callers can render the row unconditionally. The return has
  // to stay below the hooks, which must run in the same order on each render.
  if (count <= 0) return null;
  return (
    <Press
      testID="show-more-row"
      onPress={onPress}
      style={[styles.row, { borderColor: theme.surfaceBorder }]}
    >
      <Text style={[styles.label, { color: theme.brandText }]}>
        {t('common.list.showMoreTpl', { count: String(count) })}
      </Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: CONTROL.md, alignItems: 'center', justifyContent: 'center', borderTopWidth: 1 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});

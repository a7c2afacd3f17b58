/*
 * Draws a row that opens the tax question, and nothing at all unless the user may edit the tax
 * settings and the outlet's question is still open. It keeps no state of its own: permission and
 * outlet come from hooks, and the press only calls openTaxQuestion.
 */
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { openTaxQuestion } from '../../shell/taxQuestion';

/** Leads to the question about taxes until somebody has answered it. */
export function TaxRow() {
  const t = useT();
  const theme = useThemeOnly();
  const mayAnswer = useCan('settings.tax.edit');
  // Only a strict null counts as unanswered. Without an outlet the chain gives undefined, so the
  // row stays hidden while nothing is known.
  const isUnanswered = useTillOutlet()?.tax_confirmed_at === null;
  // Leaving early has to come after the hooks, since React needs the same ones called on every
  // render.
  if (!mayAnswer || !isUnanswered) return null;
  return (
    <Press
      label={t('taxQuestion.open')}
      onPress={openTaxQuestion}
      style={[styles.row, { backgroundColor: theme.surface }]}
    >
      <I.Percent size={20} color={theme.textSub} />
      <View style={styles.texts}>
        <Text style={styles.title}>{t('taxQuestion.open')}</Text>
        <SubText style={styles.hint}>{t('taxQuestion.openHint')}</SubText>
      </View>
      <I.Chevron size={18} color={theme.textMuted} />
    </Press>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    width: '100%',
    maxWidth: 420,
    marginTop: 20,
    paddingVertical: 12,
    paddingHorizontal: 16,
    borderRadius: 16,
  },
  texts: { flex: 1 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  hint: { fontSize: 13, lineHeight: 18 },
});

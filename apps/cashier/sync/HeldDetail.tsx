import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { fmtNum } from '../kit/format/money';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { HeldOwnerAccess } from '../session/workplace/useHeldOwnerAccess';
import { heldHowKey } from './laneTexts';
import type { HeldCard } from './syncBoard';

/** Why the work of other businesses is here, and what gets it on its way. */
export function HeldDetail({ cards, access }: { cards: readonly HeldCard[]; access: HeldOwnerAccess }) {
  const t = useT();
  const theme = useThemeOnly();
  const n = cards.reduce((sum, { count }) => sum + count, 0);
  return (
    <View style={styles.detail}>
      <Text style={styles.count}>{t('sync.card.countTpl', { n: fmtNum(n) })}</Text>
      <Text style={[styles.text, { color: theme.textSub }]}>{t('sync.panel.heldBody')}</Text>
      <Text style={[styles.text, { color: theme.textSub }]}>{t(heldHowKey(cards, access))}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  detail: { gap: 8 },
  count: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  text: { fontSize: 15, lineHeight: 22 },
});

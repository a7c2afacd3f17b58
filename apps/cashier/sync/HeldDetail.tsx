import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { fmtCount } from '../kit/format/count';
import { SubText, Text } from '../kit/text/Text';
import type { HeldCard } from './syncBoard';

/** Of entries that can't be sent as things are: how many, why, and what gets them on their way. */
export function HeldDetail({ cards, why }: { cards: readonly HeldCard[]; why: readonly string[] }) {
  const t = useT();
  const n = cards.reduce((sum, { count }) => sum + count, 0);
  return (
    <View style={styles.detail}>
      <Text style={styles.count}>{t('sync.card.countTpl', { n: fmtCount(n) })}</Text>
      {why.map((text) => (
        <SubText key={text} style={styles.text}>
          {text}
        </SubText>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  detail: { gap: 8 },
  count: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  text: { fontSize: 15, lineHeight: 22 },
});

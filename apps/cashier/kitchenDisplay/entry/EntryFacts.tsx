import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** What becomes of a till that goes to the kitchen. */
export function EntryFacts({ outletName, isJoined = false }: { outletName: string; isJoined?: boolean }) {
  const t = useT();
  const { textMuted } = useThemeOnly();
  const facts = ['board', 'kds', ...(isJoined ? ['joined'] : []), 'exit'];
  return (
    <View style={styles.facts}>
      {facts.map((fact) => (
        <View key={fact} style={styles.fact}>
          <I.Check size={18} color={textMuted} />
          <Text style={styles.text}>{t(`kitchenEntry.fact.${fact}`, { outlet: outletName })}</Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  facts: { gap: 12 },
  fact: { flexDirection: 'row', gap: 10 },
  text: { flex: 1, fontSize: 15, lineHeight: 20 },
});

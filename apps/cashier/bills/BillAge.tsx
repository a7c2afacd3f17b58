import { StyleSheet, View } from 'react-native';
import { clockNow } from '../api/http/serverClock';
import { useT } from '../i18n/I18nProvider';
import { elapsedMins, elapsedShort, stalenessFromMinutes } from '../kit/format/orderAge';
import { I } from '../kit/icons/I';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';

/** Names the age of a bill that has been open for hours; nothing for any other. */
export function BillAge({ since }: { since: string }) {
  const t = useT();
  const { tonesGold, tonesRose } = useThemeOnly();
  const minutes = elapsedMins(since, clockNow());
  const staleness = stalenessFromMinutes(minutes);
  if (staleness === 'fresh') return null;
  const { fg } = staleness === 'abandoned' ? tonesRose : tonesGold;
  return (
    <View style={styles.age}>
      <I.Clock size={14} color={fg} strokeWidth={2.1} />
      <Text style={[styles.text, { color: fg }]}>
        {t(`billAge.${staleness}Tpl`, { age: elapsedShort(minutes, t) })}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  age: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { flexShrink: 1, fontSize: 13, lineHeight: 18, fontWeight: '600' },
});

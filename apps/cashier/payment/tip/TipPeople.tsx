/*
 * Draws a radio group of the people who may get the tip and passes a tap on to the offer, which
 * also holds the choice.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { SubText } from '../../kit/text/Text';
import type { TipOffer } from './tipOffer';

/** For whom the tip is. Asked only where several have worked; with `isAsked` also before there is one. */
export function TipPeople({ tip, isAsked = false }: { tip: TipOffer; isAsked?: boolean }) {
  // Called before the early return, because hooks must run in the same order on every render.
  const t = useT();
  const { people } = tip;
  // Covers both an offer without people and an empty list. A tip of zero hides the row too, unless
  // the caller asks for it, as the pad does.
  if (!people?.options.length || (tip.amount === 0 && !isAsked)) return null;
  return (
    <View role="radiogroup" style={styles.row}>
      <SubText style={styles.label}>{t('tip.for')}</SubText>
      {people.options.map(({ staffId, name }) => (
        <SelectChip
          key={staffId}
          label={name}
          selected={staffId === people.chosen}
          onPress={() => people.onChoose(staffId)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8, marginBottom: 8 },
  label: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
});

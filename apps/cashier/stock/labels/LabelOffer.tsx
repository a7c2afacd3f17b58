/*
 * Offers to print a list of labels in a sheet. The list is in a store outside the view, so code
 * elsewhere can fill it through `offerLabels`; printing or closing sets it back to null, which
 * hides the sheet.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Text } from '../../kit/text/Text';
import { createStore, useStore } from '../../platform/createStore';
import { type ItemLabel, printLabels } from './itemLabel';

export interface OfferedLabel {
  label: ItemLabel;
  copies: number;
}

/**
 * Null means that nothing is offered. An empty list isn't the same: it would open the sheet
 * without rows.
 */
const offer = createStore<readonly OfferedLabel[] | null>(null);
/**
 * Replaces what was offered before and adds nothing to it.
 */
export const offerLabels = offer.set;

/** One label for each of the goods that have come. */
export function LabelOffer() {
  const t = useT();
  const offered = useStore(offer);
  // Counts copies, not rows: two goods with 2 and 3 copies give 5 on the button.
  const total = (offered ?? []).reduce((sum, { copies }) => sum + copies, 0);
  const print = () => {
    // Each of the goods gets print jobs of its own. They are only queued here, so the sheet closes
    // without waiting for the paper.
    for (const { label, copies } of offered ?? []) printLabels(t, label, copies);
    offer.set(null);
  };
  return (
    <ButtonSheet
      open={offered !== null}
      onClose={() => offer.set(null)}
      title={t('label.offerTitle')}
      label={t('label.printTpl', { n: total })}
      onPress={print}
    >
      {offered?.map(({ label, copies }) => (
        <View key={`${label.name} ${label.code}`} style={styles.row}>
          <Text numberOfLines={1} style={styles.name}>
            {label.name}
          </Text>
          <Text style={styles.copies}>× {copies}</Text>
        </View>
      ))}
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  copies: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});

/*
 * Offers the reasons for cancelling an order as chips of which one can be selected. The choice is
 * held by the parent, which gets the fixed text of the reason and not its translated label.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { SelectChip } from '../kit/controls/SelectChip';
import { Text } from '../kit/text/Text';

/** As they are kept with the order, whatever the language of the till, so that the owner can count them. */
const CANCEL_REASONS = {
  'Salah input pesanan': 'phone.pesanan.cancel.reason.wrongInput',
  'Stok bahan habis': 'phone.pesanan.cancel.reason.outOfStock',
  'Permintaan pelanggan': 'phone.pesanan.cancel.reason.customerRequest',
  'Meja batal / pindah': 'phone.pesanan.cancel.reason.tableCancelled',
  Lainnya: 'phone.pesanan.cancel.reason.other',
} as const;

/** Why a whole order is cancelled. */
export function CancelReasonList(props: { reason: string; onChange: (reason: string) => void }) {
  const t = useT();
  // The key of each entry is compared with `reason` and reported by onChange; the value only looks
  // up the label. Changing a key would therefore change what is stored, and a reason that matches
  // no key leaves all chips unselected.
  return (
    <View style={styles.frame}>
      <Text style={styles.question}>{t('cancelLine.why')}</Text>
      <View role="group" aria-label={t('cancelLine.why')} style={styles.chips}>
        {Object.entries(CANCEL_REASONS).map(([reason, labelKey]) => (
          <SelectChip
            key={reason}
            label={t(labelKey)}
            selected={props.reason === reason}
            onPress={() => props.onChange(reason)}
          />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { gap: 12 },
  question: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});

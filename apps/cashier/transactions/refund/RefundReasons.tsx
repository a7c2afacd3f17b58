/*
 * Asks why money goes back, with one chip for each reason that the order's vertical allows. The
 * note field appears once a reason is chosen, and so does a sentence on whether the goods return
 * to stock. Both the reason and the note are kept in the refund object through choose, which gets
 * only the field that changes.
 */
import { refundReasonCodesFor, refundRestocks } from '@meradin/domain/refund/refundReasons';
import { StyleSheet, View } from 'react-native';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TextField } from '../../kit/form/TextField';
import { SubText, Text } from '../../kit/text/Text';
import { refundReasonLabelKey } from '../api/refundReasons';
import { lineReturnsStock } from './refundRules';
import type { Refund } from './useRefund';

/**
 * The longest note that the field accepts, in characters.
 */
const MOST_SIGNS = 200;

export function RefundReasons({ order, refund }: { order: RecentOrder; refund: Refund }) {
  const t = useT();
  const { vertical } = order;
  // The first argument is true only for service orders.
  const codes = refundReasonCodesFor(vertical === 'service', vertical);
  // Lines that are picked and return stock; a line missing from the quantities counts as 0. Only
  // whether there are any matters: if none is left, the sentence on stock is not shown.
  const goods = order.lines.filter(({ id }) => (refund.quantities.get(id) ?? 0) > 0).filter(lineReturnsStock);
  return (
    <View style={styles.frame}>
      <Text style={styles.question}>{t('refundLineSheet.why')}</Text>
      <View role="group" aria-label={t('refundLineSheet.why')} style={styles.chips}>
        {codes.map(({ code }) => (
          <SelectChip
            key={code}
            label={t(refundReasonLabelKey(code, vertical))}
            selected={refund.reasonCode === code}
            onPress={() => refund.choose({ reasonCode: code })}
          />
        ))}
      </View>
      {vertical !== 'fnb' && refund.reasonCode !== '' && goods.length > 0 && (
        <SubText aria-live="polite" style={styles.stock}>
          {t(refundRestocks(refund.reasonCode) ? 'refundLineSheet.toStock' : 'refundLineSheet.notToStock')}
        </SubText>
      )}
      {refund.reasonCode !== '' && (
        <TextField
          value={refund.reason}
          onChangeText={(reason) => refund.choose({ reason })}
          maxLength={MOST_SIGNS}
          autoCapitalize="sentences"
          placeholder={t('refundLineSheet.notePlaceholder')}
          accessibilityLabel={t('refundLineSheet.noteA11y')}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { gap: 8 },
  // As high as the button beside the other question.
  question: { fontSize: 15, lineHeight: 44, fontWeight: '600' },
  stock: { fontSize: 14, lineHeight: 20 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});

/*
 * Shows an order that is left over on a unit and offers two ways on: settle it, or open the 'next'
 * page for the unit. The order id from the props drives both opening and paying the bill, while
 * `right` sets the label and amount of the pay button. A figure of kind 'back' turns that button
 * into handing money back, and a figure without `minor` shows an amount of 0.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useActiveTabs } from '../../api/bills/tabs';
import { BillRow } from '../../bills/BillRow';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SubText } from '../../kit/text/Text';
import { usePayWords } from '../bill/usePayWords';
import type { TileFigure } from '../board/tileModel';
import { openUnitPage } from './unitPage';
import type { UnitController } from './useUnitController';

/** Their time was voided, but not what they had ordered: that isn't for the next guests to pay. */
export function LeftBillPane(props: {
  outletId: string;
  tableId: string;
  orderId: string;
  /** What is still to be paid, or goes back to them. */
  right: TileFigure;
  actions: Pick<UnitController, 'order' | 'pay'>;
}) {
  const t = useT();
  const { pay } = usePayWords();
  // Renamed so that it can go as it is into the `{ order_id }` objects that `actions.order` and
  // `actions.pay` take.
  const { outletId, tableId, orderId: order_id, right, actions } = props;
  // Undefined while there are no tabs to search or the order isn't among them. Only the bill row
  // is left out then; paying still works from the id.
  const bill = useActiveTabs(outletId)?.find(({ id }) => id === order_id);
  return (
    <>
      <ScrollView style={styles.grow}>
        <SubText style={styles.about}>{t('rental.leftBill.about')}</SubText>
        {bill && <BillRow bill={bill} isFirst onPress={() => actions.order({ order_id })} />}
      </ScrollView>
      <View style={styles.buttons}>
        <GhostButton testID="left-bill-next" onPress={() => openUnitPage(tableId, 'next')}>
          {t('rental.do.next')}
        </GhostButton>
        <PrimaryCta
          testID="left-bill-pay"
          label={right.kind === 'back' ? t('paysheet.handBackCta') : pay}
          amount={'minor' in right ? right.minor : 0}
          onPress={() => actions.pay({ order_id })}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  grow: { flexGrow: 1, flexShrink: 1, minHeight: 0 },
  about: { fontSize: 14, lineHeight: 20, fontWeight: '500', paddingBottom: 8 },
  buttons: { gap: 8 },
});

import { useState } from 'react';
import { StyleSheet } from 'react-native';
import type { PayableBill } from '../../../api/stock/payableBills';
import { useT } from '../../../i18n/I18nProvider';
import { fmtNum } from '../../../kit/format/money';
import { MutedText } from '../../../kit/text/Text';
import { Choices } from '../Choices';

export const billName = ({ supplierName, number }: PayableBill): string => `${supplierName} ${number}`.trim();

/** Which of the suppliers' bills is paid. */
export function SupplierBills(props: {
  bills: readonly PayableBill[];
  chosen: string | undefined;
  onChoose: (bill: PayableBill) => void;
  disabled: boolean;
}) {
  const t = useT();
  // Chosen in another list, it would lie behind the keys in this one.
  const [first] = useState(props.chosen);
  const bills = [...props.bills].sort((a, b) => Number(b.id === first) - Number(a.id === first));
  return (
    <Choices
      of={bills.map((bill) => ({
        id: bill.id,
        label: billName(bill),
        trailing: (
          <MutedText style={styles.left}>
            {t('pg.bill.leftTpl', { amount: fmtNum(bill.leftMinor) })}
          </MutedText>
        ),
      }))}
      chosen={props.chosen}
      disabled={props.disabled}
      onPick={(id) => props.onChoose(bills.find((bill) => bill.id === id)!)}
    />
  );
}

const styles = StyleSheet.create({ left: { fontSize: 13, lineHeight: 18, fontWeight: '500' } });

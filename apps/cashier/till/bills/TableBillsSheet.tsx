/*
 * Shows the bills of one table in the order given and passes the tapped one to the caller. It
 * keeps no state of its own and is open for as long as it is mounted.
 */
import { StyleSheet } from 'react-native';
import type { ActiveTab } from '../../api/tabsView';
import { useT } from '../../i18n/I18nProvider';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { BillRow } from './BillRow';

/** Asks which of a table's bills is meant. */
export function TableBillsSheet(props: {
  tableCode: string;
  bills: readonly ActiveTab[];
  /**
   * The sheet does not close itself after a tap, so the caller has to replace or unmount it here.
   */
  onOpen: (bill: ActiveTab) => void;
  /**
   * Called when the sheet is dismissed without a bill being chosen.
   */
  onClose: () => void;
}) {
  const t = useT();
  const { textSub } = useThemeOnly();
  const { tableCode, bills, onOpen, onClose } = props;
  return (
    <ModalSheet
      open
      title={t('tableBills.titleTpl', { code: tableCode, n: bills.length })}
      width={480}
      onClose={onClose}
    >
      <Text style={[styles.body, { color: textSub }]}>{t('tableBills.body')}</Text>
      {bills.map((bill, at) => (
        <BillRow key={bill.id} bill={bill} isFirst={at === 0} sharesTable onPress={() => onOpen(bill)} />
      ))}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({ body: { paddingBottom: 8, fontSize: 14, lineHeight: 20 } });

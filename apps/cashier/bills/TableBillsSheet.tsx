import { StyleSheet } from 'react-native';
import type { ActiveTab } from '../api/bills/tabsView';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { I } from '../kit/icons/I';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { SubText } from '../kit/text/Text';
import { useFixedPlaces } from '../kit/useStaying';
import { BillRow } from './BillRow';

/** Asks which of a table's bills is meant. */
export function TableBillsSheet(props: {
  tableCode: string;
  bills: readonly ActiveTab[];
  /** What the bill is asked for; by default to go on with it. */
  question?: string;
  onOpen: (bill: ActiveTab) => void;
  /** Puts them together, onto the bill of who came first. */
  onMerge?: (bill: ActiveTab) => void;
  /** Whoever it is about pays for themselves. */
  onApart?: () => void;
  onClose: () => void;
}) {
  const t = useT();
  const { tableCode, bills, onOpen, onMerge, onApart, onClose } = props;
  const [first] = bills;
  const shown = useFixedPlaces(bills, ({ id }) => id);
  return (
    <ModalSheet
      title={t('tableBills.titleTpl', { code: tableCode, n: bills.length })}
      width={480}
      onClose={onClose}
      footer={
        onApart ? (
          <GhostButton icon={I.Plus} onPress={onApart} style={styles.merge}>
            {t('tableBills.apart')}
          </GhostButton>
        ) : onMerge && first ? (
          <GhostButton
            icon={I.Merge}
            testID="table-bills-merge"
            onPress={() => onMerge(first)}
            style={styles.merge}
          >
            {t('tables.detail.billsMerge')}
          </GhostButton>
        ) : undefined
      }
    >
      <SubText style={styles.body}>{props.question ?? t('tableBills.body')}</SubText>
      {shown.map(({ key, item, goneAt }, at) => (
        <BillRow
          key={key}
          bill={item}
          isFirst={at === 0}
          isGone={goneAt !== null}
          sharesTable
          onPress={() => onOpen(item)}
        />
      ))}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  body: { paddingBottom: 8, fontSize: 14, lineHeight: 20 },
  merge: { flex: 1 },
});

import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useActiveTabs } from '../../api/bills/tabs';
import type { ActiveTab } from '../../api/bills/tabsView';
import { BillRow } from '../../bills/BillRow';
import { tableBillsOf } from '../../bills/billsByTable';
import { billTitle } from '../../bills/billTitle';
import { rentedTimeOf } from '../../bills/rentedTime';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { MutedText, SubText } from '../../kit/text/Text';
import { isOfEarlierDay } from '../../submit/servedEarlier';
import { mergeableTabs } from './mergeableTabs';
import { useMergeBills } from './useMergeBills';

/** Somebody else may have left a bill open at that table days ago. */
const sitWith = (host: ActiveTab, { outlet_id, table_id, opened_at }: ActiveTab): boolean =>
  Boolean(table_id) && table_id === host.table_id && !isOfEarlierDay(outlet_id, Date.parse(opened_at));

/** Asks which bills are put onto this one. Those of today at its table are chosen already: most often they are meant. */
export function TableMergePickerModal({ bill, onClose }: { bill: ActiveTab; onClose: () => void }) {
  const t = useT();
  const merge = useMergeBills();
  const bills = useActiveTabs(bill.outlet_id) ?? [];
  const others = mergeableTabs(bills, bill);
  const [chosenIds, choose] = useState<ReadonlySet<string>>(
    () => new Set(others.filter((other) => sitWith(bill, other)).map(({ id }) => id)),
  );
  const chosen = others.filter(({ id }) => chosenIds.has(id));
  /** Nobody else has ordered there, or plays there on. */
  const emptiesTable = (source: ActiveTab) =>
    source.table_id !== null &&
    !rentedTimeOf(source)?.units &&
    tableBillsOf(bills, source.table_id).every(({ id }) => chosenIds.has(id));
  const flip = (id: string) => {
    const next = new Set(chosenIds);
    if (!next.delete(id)) next.add(id);
    choose(next);
  };
  const confirm = () => {
    onClose();
    void merge(bill, chosen);
  };
  return (
    <ModalSheet
      title={t('merge.title')}
      subtitle={t('merge.intoTpl', { bill: billTitle(bill, t) })}
      icon={I.Merge}
      width={480}
      maxHeightPct={80}
      onClose={onClose}
      notice={
        others.length > 0 && (
          <SubText style={styles.told}>{chosen.some(emptiesTable) && t('merge.emptiesTable')}</SubText>
        )
      }
      footer={
        others.length > 0 && (
          <PrimaryCta
            label={chosen.length > 0 ? t('merge.countTpl', { n: chosen.length }) : t('merge.title')}
            disabled={chosen.length === 0}
            onPress={confirm}
            style={styles.main}
          />
        )
      }
    >
      {others.map((other, at) => (
        <BillRow
          key={other.id}
          bill={other}
          isFirst={at === 0}
          selected={chosenIds.has(other.id)}
          onPress={() => flip(other.id)}
        />
      ))}
      {others.length === 0 && <MutedText style={styles.none}>{t('merge.empty')}</MutedText>}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  // Its room is there before the first tick: the bills must not move under the finger.
  told: { minHeight: 20, marginBottom: 12, fontSize: 14, lineHeight: 20, textAlign: 'center' },
  main: { flex: 1 },
  none: { paddingVertical: 32, fontSize: 15, lineHeight: 20, textAlign: 'center' },
});

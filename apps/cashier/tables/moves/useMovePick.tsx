/*
 * Decides what follows when another table is picked for a bill: close, move at once, or ask first.
 * A pick that needs an answer is kept in state, and the question is drawn from it until staff move
 * the bill, join it to a host's bill or go back. Moving and joining report done before their work
 * starts, so their outcome shows up in the toasts of the two hooks used here.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { findActiveTab } from '../../api/bills/tabsCache';
import { BillRow } from '../../bills/BillRow';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { useCan } from '../../session/permissions/useCan';
import { type BoardTable, isKept } from '../board/useTablesBoard';
import { HeldTableSheet } from './HeldTableSheet';
import { mergeableTabs } from './mergeableTabs';
import { useMergeBills } from './useMergeBills';
import { type MovedBill, useMoveBill } from './useMoveBill';

/**
 * What the pick of another table means for guests with a bill. Where others sit they may join them, and a table that
 * is kept for somebody is a question first: the `question` to be drawn instead of the tables.
 */
export function useMovePick(onDone: () => void): {
  question: ReactNode;
  pick: (bill: MovedBill, place: BoardTable) => void;
} {
  const t = useT();
  const move = useMoveBill();
  const merge = useMergeBills();
  const mayMerge = useCan('sales.order.create');
  const [asked, ask] = useState<{ bill: MovedBill; place: BoardTable } | null>(null);
  // Bills at that place which this one could join. Without the permission, or when the bill isn't
  // among the active tabs, the list is empty and the pick is treated as a plain move.
  const hostsOf = (bill: MovedBill, place: BoardTable) => {
    const own = mayMerge && findActiveTab(bill.id);
    return own ? mergeableTabs(place.bills, own) : [];
  };
  const go = (bill: MovedBill, { table }: BoardTable) => {
    onDone();
    void move(bill, table);
  };
  const pick = (bill: MovedBill, place: BoardTable) => {
    // The bill's own table is checked first, so picking it closes without a question even if it is
    // kept.
    if (place.table.id === bill.table_id) onDone();
    else if (isKept(place) || hostsOf(bill, place).length > 0) ask({ bill, place });
    else go(bill, place);
  };
  // React needs the same hooks on each render, so they have to stay above this return.
  if (!asked) return { question: null, pick };

  const { bill, place } = asked;
  const { code } = place.table;
  const stay = () => ask(null);
  const join = (host: BoardTable['bills'][number]) => {
    onDone();
    // Looked up again at the tap, as the bill may have gone while the question was open; then
    // nothing is merged.
    const own = findActiveTab(bill.id);
    if (own) void merge(host, [own]);
  };
  // Being kept outranks having hosts: for a place that is both, this sheet shows and no join is
  // offered.
  const question = isKept(place) ? (
    <HeldTableSheet
      table={place.table}
      action={t('moveTable.reserved.moveAnyway')}
      onGo={() => go(bill, place)}
      onClose={stay}
    />
  ) : (
    <ModalSheet
      title={t('moveTable.takenTpl', { code })}
      width={480}
      onBack={stay}
      onClose={onDone}
      footer={
        <GhostButton onPress={() => go(bill, place)} style={styles.button}>
          {t('moveTable.apart')}
        </GhostButton>
      }
    >
      <Text style={styles.body}>{t('moveTable.joinOrApart')}</Text>
      {hostsOf(bill, place).map((host, at) => (
        <BillRow key={host.id} bill={host} isFirst={at === 0} sharesTable onPress={() => join(host)} />
      ))}
    </ModalSheet>
  );
  return { question, pick };
}

const styles = StyleSheet.create({
  body: { paddingBottom: 8, fontSize: 14, lineHeight: 20 },
  button: { flex: 1 },
});

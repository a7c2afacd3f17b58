/*
 * Lists the open bills of one supplier and offers to pay or cancel each of them. Paying hands the
 * bill to the expense sheet of the drawer; cancelling swaps the list for a confirmation in the
 * same place. That confirmation asks for approval, sends the cancellation and reports back, after
 * which the list goes back to its bills, tells the parent and refreshes.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { cancelSupplierBill, type PayableBill } from '../../api/stock/payableBills';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtIDR } from '../../kit/format/money';
import { useOneWrite } from '../../kit/load/useOneWrite';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Note } from '../../kit/settings/Note';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { useGuarded } from '../../session/approval/useGuarded';
import { usePayableBills } from '../../shift/movements/due/usePayableBills';
import { openDrawerSheet } from '../../shift/movements/openDrawerSheet';

/** What a supplier still wants, bill by bill: to be paid, or taken back where it was a mistake. */
export function SupplierBillsSheet(props: {
  supplier: { supplier_id: string; supplier_name: string };
  /**
   * Called after a cancellation so that the parent can bring its own figures up to date.
   */
  onChanged: () => void;
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { supplier_id, supplier_name } = props.supplier;
  const [all, refresh] = usePayableBills(true);
  // The bill about to be cancelled; while it is set, the confirmation is rendered instead of the
  // list.
  const [wrong, setWrong] = useState<PayableBill | null>(null);
  // The hook returns bills of other suppliers too, so they are narrowed down here.
  const bills = all.filter(({ supplierId }) => supplierId === supplier_id);
  // This early return has to stay below the hooks, which must run in the same order on each
  // render.
  if (wrong) {
    return (
      <CancelBill
        bill={wrong}
        onClose={() => setWrong(null)}
        onDone={() => {
          setWrong(null);
          props.onChanged();
          void refresh();
          // `bills` still holds the list from before the cancellation, as the refresh is not
          // awaited. A length of 1 therefore means that the last bill has just gone and the sheet
          // would be empty.
          if (bills.length === 1) props.onClose();
        }}
      />
    );
  }
  return (
    <ModalSheet title={supplier_name} onClose={props.onClose}>
      {bills.map((bill, at) => (
        <View
          key={bill.id}
          style={[styles.bill, at > 0 && { borderTopWidth: 1, borderColor: theme.rowRule }]}
        >
          <View style={styles.texts}>
            <Text style={styles.number}>{bill.number}</Text>
            <MutedText style={styles.due}>
              {t('supplierBill.dueTpl', { day: dayLabel(bill.dueDate, locale) })}
            </MutedText>
          </View>
          <Text style={styles.number}>{fmtIDR(bill.leftMinor)}</Text>
          <View style={styles.buttons}>
            <GhostButton tone="danger" onPress={() => setWrong(bill)}>
              {t('supplierBill.cancel')}
            </GhostButton>
            <GhostButton
              onPress={() => {
                // This sheet closes first, so that the drawer's sheet does not open on top of it.
                props.onClose();
                openDrawerSheet('expense', { bill });
              }}
            >
              {t('supplierBill.pay')}
            </GhostButton>
          </View>
        </View>
      ))}
    </ModalSheet>
  );
}

/**
 * A component of its own, mounted anew for each bill, so that the state of one write and its error
 * do not carry over to the next bill.
 */
function CancelBill(props: { bill: PayableBill; onClose: () => void; onDone: () => void }) {
  const t = useT();
  const toast = useToast();
  const { about: bill, isBusy, error, send } = useOneWrite(props.bill);
  const title = t('supplierBill.cancelTpl', { number: bill.number });
  // Dropping empty parts avoids a leading dot: without a supplier name only the amount is left.
  const about = [bill.supplierName, fmtIDR(bill.leftMinor)].filter(Boolean).join(' · ');
  // The title and subtitle go along with the request for approval, so it names the bill and its
  // amount.
  const guard = useGuarded('cash.pay_out', { title, subtitle: about });
  const done = () => {
    toast.show(t('supplierBill.cancelledTpl', { number: bill.number }), { tone: 'success' });
    props.onDone();
  };
  // The write starts inside guard.run, because it needs the approval that the guard passes in.
  // send then calls the cancellation with an event id and a token, and takes `done` for
  // afterwards.
  return (
    <ButtonSheet
      title={title}
      busy={isBusy}
      onClose={props.onClose}
      tone="danger"
      label={t('supplierBill.cancel')}
      onPress={() =>
        void guard.run((approval) =>
          send((eventId, token) => cancelSupplierBill(bill.id, eventId, token), approval, done),
        )
      }
    >
      <SubText style={styles.about}>
        {t('supplierBill.cancelHint', { amount: fmtIDR(bill.leftMinor) })}
      </SubText>
      {error && <Note tone="danger">{error}</Note>}
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  bill: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 12,
  },
  texts: { flex: 1, minWidth: 120, gap: 2 },
  number: { fontSize: 16, lineHeight: 22, fontWeight: '700', fontVariant: ['tabular-nums'] },
  due: { fontSize: 14, lineHeight: 19 },
  buttons: { flexDirection: 'row', gap: 8, marginLeft: 'auto' },
  about: { fontSize: 15, lineHeight: 22 },
});

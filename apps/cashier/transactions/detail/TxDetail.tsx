import { formatIDR } from '@meradin/domain/money/formatIDR';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { fetchReceipt } from '../../api/payment/receipts';
import { listOrderAudit } from '../../api/transactions/orderAudit';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { usePaymentMethods } from '../../payment/usePaymentMethods';
import { useGuarded } from '../../session/approval/useGuarded';
import { NoteRow } from '../../shift/NoteRow';
import { useHereAgain } from '../../titipan/endings/useHereAgain';
import { RefundLineSheet } from '../refund/RefundLineSheet';
import { recentOrderCanRefund } from '../refund/refundRules';
import { groupOrderLines, type SoldLine } from '../states/groupOrderLines';
import { isDebtSettlementRow, isTopUpRow } from '../states/txCaption';
import { isReturnedByGateway } from '../states/txState';
import { ActionTile } from './ActionTile';
import { LineStaffSheet } from './LineStaffSheet';
import { NoteSheet } from './NoteSheet';
import { ReceiptFoot } from './ReceiptFoot';
import { SectionCard } from './SectionCard';
import { SettleDebt } from './SettleDebt';
import { SoldLineRow } from './SoldLineRow';
import { openingOf, TakeBackSheet } from './TakeBackSheet';
import { TxAudit } from './TxAudit';
import { TxDetailScroll } from './TxDetailScroll';
import { TxHero } from './TxHero';
import { TxNotes } from './TxNotes';
import { TxPayments } from './TxPayments';
import { TxRefunds } from './TxRefunds';
import { TxSums } from './TxSums';
import { useOrderNotes } from './useOrderNotes';
import { useOrderRead } from './useOrderRead';

export interface TxDetailProps {
  order: RecentOrder;
  /** Something about the order is new; the list may be read again. */
  onChanged?: () => void;
}

/** One past sale in full, and what can still be done about it. */
export const TxDetail = (props: TxDetailProps) => <Detail key={props.order.id} {...props} />;

function Detail({ order, onChanged = () => {} }: TxDetailProps) {
  const t = useT();
  const theme = useThemeOnly();
  const methods = usePaymentMethods();
  const { data: receipt } = useOrderRead(order, fetchReceipt);
  const audit = useOrderRead(order, listOrderAudit);
  const notes = useOrderNotes(order);
  const mayRefund = useGuarded('sale.refund').isOffered;
  const canRefund = mayRefund && recentOrderCanRefund(order);
  const mayVoid = useGuarded('sale.void_closed').isOffered;
  const { money_to_return_minor: toReturn = 0, overpaid_minor: overpaid = 0 } = order;
  const canTakeBack =
    order.status === 'closed' &&
    (overpaid > 0 ? mayRefund : mayVoid && (isTopUpRow(order) || isDebtSettlementRow(order)));
  const hereAgain = useHereAgain(onChanged);
  const goods = order.goods_called_off ? (order.dropoff ?? order.preorder) : undefined;
  const canOpenAgain = mayVoid && mayBeWrongBill(order, clockNow());
  const [open, setOpen] = useState<'note' | 'refund' | 'takeBack' | 'wrongTable' | null>(null);
  const [staffLine, setStaffLine] = useState<SoldLine | null>(null);
  const maySetStaff = useGuarded('service.staff.correct').isOffered && order.status === 'closed';
  const close = () => setOpen(null);
  const lines = groupOrderLines(order.lines);

  return (
    <View style={[styles.detail, { backgroundColor: theme.surface }]}>
      <TxDetailScroll>
        <TxHero order={order} cashier={receipt?.cashier_name} />
        {order.continued_as && (
          <NoteRow
            tone={theme.tonesGold}
            icon={I.Info}
            text={t('txdetail.continuedTpl', { number: order.continued_as })}
          />
        )}
        {toReturn > 0 && (
          <NoteRow
            tone={theme.tonesRose}
            icon={I.AlertTri}
            text={t('txdetail.moneyToReturnTpl', { amount: formatIDR(toReturn) })}
          />
        )}
        {overpaid > 0 && (
          <NoteRow
            tone={theme.tonesRose}
            icon={I.AlertTri}
            text={t('txdetail.overpaidTpl', { amount: formatIDR(overpaid) })}
          />
        )}
        {order.customer_id && (
          <SettleDebt order={order} customerId={order.customer_id} onChanged={onChanged} />
        )}
        <View style={styles.actions}>
          <ActionTile icon={I.Pencil} label={t('txdetail.action.addNote')} onPress={() => setOpen('note')} />
          {canRefund && (
            <ActionTile
              icon={I.RotateCcw}
              label={t(
                isReturnedByGateway(order) ? 'refundLineSheet.footer.ctaRecord' : 'txdetail.action.refund',
              )}
              onPress={() => setOpen('refund')}
            />
          )}
          {goods && (
            <ActionTile
              icon={I.RotateCcw}
              label={t('titipanBoard.notCalledOff')}
              onPress={() =>
                void hereAgain(
                  {
                    order_id: order.id,
                    outlet_id: order.outlet_id ?? '',
                    customer_name: order.customer_name ?? '',
                    nota_number: goods.nota_number,
                  },
                  { isCalledOff: true },
                )
              }
            />
          )}
          {canOpenAgain && (
            <ActionTile
              icon={I.Table}
              label={t(`txTakeBack.${openingOf(order)}Action`)}
              onPress={() => setOpen('wrongTable')}
            />
          )}
          {canTakeBack && (
            <ActionTile
              icon={I.RotateCcw}
              label={t(overpaid > 0 ? 'txTakeBack.giveBack' : 'txTakeBack.action')}
              onPress={() => setOpen('takeBack')}
            />
          )}
        </View>
        {lines.length > 0 && (
          <SectionCard label={t('txdetail.lines')} count={lines.filter(({ cancelled }) => !cancelled).length}>
            {lines.map((line, at) => (
              <SoldLineRow
                key={line.id}
                line={line}
                first={at === 0}
                onStaff={maySetStaff ? setStaffLine : undefined}
              />
            ))}
          </SectionCard>
        )}
        <TxSums order={order} receipt={receipt} />
        <TxRefunds order={order} />
        <TxPayments order={order} audit={audit.data} methods={methods} onChanged={onChanged} />
        <TxNotes notes={notes} />
        <TxAudit audit={audit} labelOf={methods.labelOf} />
      </TxDetailScroll>
      <ReceiptFoot order={order} />
      {staffLine && (
        <LineStaffSheet
          order={order}
          line={staffLine}
          onClose={() => setStaffLine(null)}
          onChanged={onChanged}
        />
      )}
      {open === 'note' && <NoteSheet order={order} onClose={close} />}
      {open === 'takeBack' && <TakeBackSheet order={order} onClose={close} onChanged={onChanged} />}
      {open === 'wrongTable' && (
        <TakeBackSheet opensAgain order={order} onClose={close} onChanged={onChanged} />
      )}
      {open === 'refund' && <RefundLineSheet order={order} onClose={close} onChanged={onChanged} />}
    </View>
  );
}

/** Whose guests may still wait, or sit there: others have paid it so lately. */
const STILL_THERE_MS = 4 * 3_600_000;
const mayBeWrongBill = (order: RecentOrder, now: number): boolean =>
  order.status === 'closed' &&
  (order.was_open === true || isPaidFirst(order)) &&
  order.kind === undefined &&
  !order.dropoff &&
  !order.preorder &&
  // Whoever paid may have their money back by now.
  (order.refund_count === 0 || order.fully_refunded === true) &&
  now - Date.parse(order.closed_at ?? '') < STILL_THERE_MS;

/** Not where a platform has the money, nor for hours that are paid ahead: no bill sells those. */
const isPaidFirst = ({ vertical, sales_platform, lines }: RecentOrder): boolean =>
  vertical === 'fnb' && !sales_platform && lines.every(({ line_kind }) => line_kind === 'item');

const styles = StyleSheet.create({
  detail: { flex: 1 },
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});

/*
 * Lets the user say how the goods coming in are paid, and writes each choice to the deliveries
 * store with payWith or paidElsewhere. The chips offered depend on rights and on whether a
 * supplier is known; the amount and the due day appear only once they apply. askTotal lets other
 * components open the amount pad through a shared counter. Below the strip stand the difference to
 * a smaller payment and, for cash, what the drawer lacks.
 */
import { addDays } from '@meradin/domain/schedule/businessDay';
import { StyleSheet } from 'react-native';
import type { Shift } from '../../api/shift/shifts';
import { useT } from '../../i18n/I18nProvider';
import { FilterChip } from '../../kit/controls/FilterChip';
import { fmtIDR } from '../../kit/format/money';
import { PadAmountTile } from '../../kit/pad/PadAmountTile';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { createStore, useStore } from '../../platform/createStore';
import { useCapMode, useRights } from '../../session/permissions/useCan';
import { useDrawerLack } from '../../shift/running/useDrawerLack';
import { useShiftGate } from '../../shift/shiftGate';
import { useOutletToday } from '../outletDay';
import { ChipStrip } from './ChipStrip';
import { DayChip } from './DayChip';
import {
  comingLines,
  type Delivery,
  type DeliveryPayment,
  paidElsewhere,
  paidLess,
  payWith,
  toPay,
} from './deliveries';
import { useReceiveSupplier } from './receiveSupplier';
import { isReceiving } from './sendDelivery';
import { usePayers } from './usePayers';

const USUAL_DAYS = 7;

/**
 * A counter and not a flag: each askTotal changes the value, so asking a second time is a new
 * signal for the pad without anything having to be reset.
 */
const asked = createStore(0, 'device');
/** Opens the pad for what is to be paid. */
export const askTotal = () => asked.set((times) => times + 1);

/** Whether the goods are paid from the drawer, by transfer, later or by somebody else. An only outlet may say nothing. */
export function PayStrip({ delivery }: { delivery: Delivery }) {
  const t = useT();
  const today = useOutletToday();
  const mayPay = useCapMode('cash.pay_out') !== 'deny';
  const can = useRights();
  // Either right is enough to offer the bank chip. The drawer has its own rule: it is offered for
  // any mode but 'deny'.
  const maySpend = can('sales.payment.take') || can('expense.plan.manage');
  const chosen = useReceiveSupplier();
  const signal = useStore(asked);
  const payers = usePayers();
  const { payment, paidBy, isUnsure } = delivery;
  const { shift } = useShiftGate();
  // What is being paid is missing from the drawer already.
  const isReceived = useStore(isReceiving);
  // Paying later needs somebody to owe it to: the order's supplier or a chosen one.
  const hasSupplier = Boolean(delivery.order || chosen);
  // This return has to stay below the hooks above, as React needs them to run in the same order on
  // every render.
  if (comingLines(delivery).length === 0) return null;
  // Tapping the active chip takes the payment back. Switching keeps the typed total but builds the
  // rest anew: from 'later' with 50000 to 'drawer', the 50000 stays and the due day goes.
  const choice = (from: DeliveryPayment['from'], more: Partial<DeliveryPayment> = {}) => (
    <FilterChip
      label={t(`receive.pay.${from}`)}
      active={payment?.from === from}
      onPress={() =>
        payWith(payment?.from === from ? undefined : { from, total: payment?.total ?? '', ...more })
      }
    />
  );
  const less = paidLess(delivery);
  const strip = (
    <ChipStrip label={t('receive.pay')}>
      {mayPay && choice('drawer')}
      {maySpend && choice('bank')}
      {hasSupplier && choice('later', { due: addDays(today, USUAL_DAYS) })}
      {payment && (
        <PadAmountTile
          title={t('receive.pay.total')}
          openSignal={signal}
          value={String(toPay(delivery) || '')}
          onChange={(total) => payWith({ ...payment, total })}
          disabled={isUnsure === true}
        />
      )}
      {payment?.from === 'later' && (
        <DayChip
          title={t('receive.pay.due')}
          sayKey="receive.pay.dueTpl"
          day={payment.due}
          disabled={isUnsure === true}
          onPick={(due) => payWith({ ...payment, due })}
        />
      )}
      {payers.map(({ id, label }) => (
        <FilterChip
          key={id}
          label={label}
          active={paidBy === id}
          onPress={() => paidElsewhere(paidBy === id ? undefined : id)}
        />
      ))}
    </ChipStrip>
  );
  const paysNow = payment?.from === 'drawer' && !isReceived;
  return (
    <>
      {strip}
      {less && (
        <SubText style={styles.lack}>
          {t(less.isDiscount ? 'receive.pay.discountTpl' : 'receive.pay.restTpl', {
            amount: fmtIDR(less.amount),
          })}
        </SubText>
      )}
      {shift && paysNow && <DrawerLack shift={shift} amount={toPay(delivery)} />}
    </>
  );
}

/**
 * A component of its own so that useDrawerLack runs only where there is a shift and cash is to be
 * paid; a hook can't be called under a condition inside PayStrip.
 */
function DrawerLack({ shift, amount }: { shift: Shift; amount: number }) {
  const theme = useThemeOnly();
  const lack = useDrawerLack(shift, amount);
  return lack && <Text style={[styles.lack, { color: theme.tonesGold.fg }]}>{lack}</Text>;
}

const styles = StyleSheet.create({
  lack: { paddingHorizontal: 16, paddingBottom: 8, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});

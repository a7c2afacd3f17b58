/*
 * Takes a top-up in two steps within one component: the pad asks for an amount, and once amount is
 * above 0 the payment sheet takes its place. topUpPreview supplies the limit, the bonus and the
 * minimum, for the live line as well as for the check on submit. One event id, made when the sheet
 * opens, names the booking, the bill of the payment sheet and the saved QRIS charge. useLeftCode
 * looks after a code from an earlier attempt; it has to hear of a new code through keep, and of
 * accepted money through noteTaken.
 */
import { SALDO_TOPUP_RAILS } from '@meradin/domain/saldo/topUpRails';
import type { Tender } from '@meradin/wire/bills/bills';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import type { StoredValue } from '@meradin/wire/customers/storedValue';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { createSaldoQris } from '../../api/customers/storedValue';
import { topUpBalance } from '../../api/customers/topUp';
import { DisplayError } from '../../api/http/apiError';
import { apiErrorCode } from '../../api/http/errors';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { padMoney } from '../../kit/pad/padValue';
import { useToast } from '../../kit/toast/useToast';
import { printsByItself } from '../../payment/afterPayment';
import { PaymentSheet } from '../../payment/PaymentSheet';
import type { PaidResult } from '../../payment/paidSale';
import { loadQrisCharge } from '../../payment/qris/savedCharge';
import { printFirstReceipt } from '../../printer/slips/printReceiptForOrder';
import { getStaffSession } from '../../session/staffSession';
import { requireShift } from '../../shift/needShift';
import { topUpPreview } from './topUpPreview';
import { useLeftCode } from './useLeftCode';

/** More than any balance may hold. */
const MOST = 100_000_000;
const AMOUNTS = [100_000, 200_000, 500_000];

interface TopUpProps {
  member: ListedCustomer;
  saldo: StoredValue;
  outletId: string;
  onChanged: () => void;
  onClose: () => void;
}

/** First how much, with what it earns; then the money. */
export function TopUpSheet({ member, saldo, outletId, onChanged, onClose }: TopUpProps) {
  const t = useT();
  const toast = useToast();
  const { id: customerId, name } = member;
  // Not the member's: a code that was left before is no part of this top-up.
  const [eventId] = useState(newClientEventId);
  const { leftCode, paidBefore, keep, noteTaken } = useLeftCode(customerId, eventId, onChanged);
  // Each press counts, also of the amount that was chosen before another one was typed.
  const [{ quick, presses }, choose] = useState({ quick: 0, presses: 0 });
  const [amount, setAmount] = useState(0);
  const [typed, setTyped] = useState('');
  const title = t('saldo.topUpOfTpl', { name });

  // Books the money. If the shift check or the booking rejects, nothing after it runs: a left code
  // stays remembered, and another try from this sheet goes out under the same event id.
  const pay = async ([payment]: readonly Tender[]): Promise<PaidResult> => {
    await requireShift();
    if (!payment) throw new Error('saldo: a top-up without money');
    // Only a dynamic QRIS payment carries a charge id, read from the charge that was saved under
    // this event id. Other methods go without.
    const answer = await topUpBalance({
      clientEventId: eventId,
      customerId,
      customerName: name,
      body: {
        outlet_id: outletId,
        payment,
        charge_id: payment.method === 'qris_dynamic' ? loadQrisCharge(eventId)?.payment_id : undefined,
        actor_user_id: getStaffSession()?.staffId,
      },
    }).catch((error) => {
      const isOffline = apiErrorCode(error) === 'stored_value_needs_connection';
      throw isOffline ? new DisplayError(t('saldo.topUpNeedsConnection')) : error;
    });
    // Comes before the check on the answer: money that is still on its way is taken just as much,
    // and the code it was paid by must no longer be held as left.
    noteTaken(payment);
    // No answer means that the booking is still on its way, as the note says. There is no order id
    // yet, so the event id takes its place, nothing is printed and onChanged is not called.
    if (!answer) {
      return {
        kind: 'noSale',
        id: eventId,
        note: t('saldo.onItsWayTpl', { amount: fmtIDR(payment.amount) }),
      };
    }
    // The money is booked: paper that fails can be printed again from the list of payments.
    if (printsByItself())
      printFirstReceipt(answer.order_id).catch(() => toast.show(t('tx.toast.printFailed')));
    onChanged();
    return {
      kind: 'noSale',
      id: answer.order_id,
      note: t(answer.bonus > 0 ? 'saldo.doneBonusTpl' : 'saldo.doneTpl', {
        amount: fmtIDR(answer.balance),
        bonus: fmtIDR(answer.bonus),
      }),
    };
  };

  if (amount > 0) {
    return (
      <PaymentSheet
        due={amount}
        title={title}
        methods={SALDO_TOPUP_RAILS}
        billId={eventId}
        makeCode={async (amount) => {
          const code = await createSaldoQris(customerId, { outlet_id: outletId, amount });
          // Saved under the member before the code is handed on, so that the next top-up can find
          // it if this one is left while the guest is paying.
          keep(code, amount);
          return code;
        }}
        leftCode={leftCode}
        {...(paidBefore > 0 && { warning: t('saldo.codeCameTpl', { amount: fmtIDR(paidBefore) }) })}
        parts={false}
        nextLabel={t('members.payDone')}
        onPay={pay}
        onClose={onClose}
        onDone={onClose}
      />
    );
  }

  // The limit follows from the balance and the rules and not from the amount, so 0 will do here.
  const { max } = topUpPreview(0, saldo);
  const { min_topup_minor: least, max_balance_minor } = saldo.settings;
  const about = (text: string): string => {
    const sum = padMoney(text);
    // Asked first, because no sum can pass then: with room for 5.000 and a minimum of 10.000,
    // 5.000 is too little and 10.000 too much. The same two limits make go refuse every sum.
    if (max < least) return t('saldo.fullTpl', { cap: fmtIDR(max_balance_minor) });
    if (sum > max) return t('saldo.maximumTpl', { amount: fmtIDR(max), cap: fmtIDR(max_balance_minor) });
    const { isBelowMinimum, balanceAfter, bonus, next } = topUpPreview(sum, saldo);
    if (isBelowMinimum) return t('saldo.minimumTpl', { amount: fmtIDR(least) });
    return [
      bonus > 0 && t('saldo.bonusTpl', { amount: fmtIDR(bonus) }),
      t('saldo.afterTpl', { amount: fmtIDR(balanceAfter) }),
      bonus === 0 && next && t('saldo.nextTpl', { from: fmtIDR(next.from), bonus: fmtIDR(next.bonus) }),
    ]
      .filter(Boolean)
      .join(' · ');
  };
  // With room for 300.000 this leaves 100.000 and 200.000. Typing 400.000 then adds 300.000 as a
  // third chip.
  const usual = AMOUNTS.filter((each) => each <= max);
  // Whoever wants more than fits is offered all that does.
  const offered = padMoney(typed) > max && max >= least ? [...usual.slice(-3), max] : usual;
  const go = (text: string) => {
    const sum = padMoney(text);
    // The toast takes its words from the live line, so a refusal gives the same reason as the pad.
    if (sum < least || sum > max) toast.show(about(text), { tone: 'warn', wrap: true });
    else setAmount(sum);
  };
  return (
    <PadEntrySheet
      open
      title={title}
      subtitle={t('saldo.nowTpl', { amount: fmtIDR(saldo.balance_minor) })}
      max={MOST}
      onTextChange={setTyped}
      initial={quick ? String(quick) : ''}
      fieldKey={presses}
      replaceOnType
      liveLine={about}
      aboveKeys={(text) => (
        <View style={styles.amounts}>
          {offered.map((each) => (
            <SelectChip
              key={each}
              label={fmtNum(each)}
              selected={padMoney(text) === each}
              onPress={() => choose({ quick: each, presses: presses + 1 })}
              style={styles.amount}
            />
          ))}
        </View>
      )}
      namesSum
      primaryLabel={t('saldo.toPayment')}
      onClose={onClose}
      onSubmit={go}
    />
  );
}

const styles = StyleSheet.create({
  amounts: { flexDirection: 'row', gap: 8, marginBottom: 12 },
  amount: { flex: 1 },
});

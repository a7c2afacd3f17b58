import { addAmounts } from '@meradin/domain/money/amounts';
import { preorderPayRestCash } from '@meradin/domain/preorder/deposit';
import { depositChoices, depositMissing, depositPolicy } from '@meradin/domain/titipan/deposit';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DisplayError } from '../../api/http/apiError';
import { serverBillId } from '../../api/outbox/ids/serverIds';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { PaymentSheet } from '../../payment/PaymentSheet';
import { requireShift } from '../../shift/needShift';
import { type Goods, paidFor } from '../board/goods';
import { saidNumber } from '../board/goodsWords';
import { payAllAhead } from './payAhead';

type Owing = Pick<
  Goods,
  | 'order_id'
  | 'outlet_id'
  | 'nota_number'
  | 'customer_name'
  | 'grand_total_minor'
  | 'paid_minor'
  | 'awaited_minor'
> & { balance_minor: number; pay_timing?: Goods['pay_timing']; status?: Goods['status'] };

/** A part of the money now, while the goods stay. First how much, then by which way. */
export function PayAheadSheet(props: {
  goods: Owing;
  settings: TitipanSettings | null;
  cashStep?: number;
  onPaid?: (amount: number) => void;
  onClose: () => void;
}) {
  const t = useT();
  const isPhone = useIsPhone();
  const { goods, settings, onClose } = props;
  const { balance_minor: max, grand_total_minor: total, pay_timing = 'pickup' } = goods;
  const paid = paidFor(goods);
  const policy = depositPolicy(settings);
  const missing = Math.min(max, depositMissing({ payTiming: pay_timing, total, paid }, policy));
  // Each press counts, also of the amount that was chosen before another one was typed.
  const [{ quick, presses }, choose] = useState({ quick: missing || max, presses: 0 });
  const [amount, setAmount] = useState(0);
  if (amount > 0) {
    const { onPaid, cashStep } = props;
    return (
      <TakeAhead
        goods={goods}
        amount={amount}
        cashStep={cashStep}
        onClose={onClose}
        {...(onPaid && { onPaid })}
      />
    );
  }
  return (
    <PadEntrySheet
      open
      title={t('titipanPay.title')}
      subtitle={t('titipanPay.of', { nota: saidNumber(goods), amount: fmtIDR(max) })}
      max={max}
      initial={String(quick)}
      fieldKey={presses}
      replaceOnType
      liveLine={(text) => t('titipanPay.left', { amount: fmtIDR(max - Number(text)) })}
      aboveKeys={(text) => (
        <View style={styles.amounts}>
          {depositChoices({ max, min: 0, step: policy.step })
            .filter(({ ok }) => ok)
            .map((choice) => (
              <SelectChip
                key={choice.key}
                label={fmtNum(choice.amount)}
                selected={Number(text) === choice.amount}
                onPress={() => choose({ quick: choice.amount, presses: presses + 1 })}
                style={isPhone ? styles.half : styles.amount}
              />
            ))}
        </View>
      )}
      namesSum
      primaryLabel={t('titipanPay.next')}
      onClose={onClose}
      onSubmit={(text) => setAmount(Math.min(max, Number(text)))}
    />
  );
}

/** The same id for each try of this payment. */
export function TakeAhead(props: {
  goods: Owing;
  amount: number;
  /** Instead of the number and the name. */
  title?: string;
  /** What comes after it, where that isn't the end. */
  nextLabel?: string;
  /** Of ordered goods: no coin is smaller, and what lies below it stays owed until they are fetched. */
  cashStep?: number | undefined;
  /** The only ways to pay it. */
  methods?: readonly string[];
  /** The money is there. */
  onPaid?: (amount: number) => void;
  onClose: () => void;
  onDone?: () => void;
}) {
  const t = useT();
  const { goods, amount, cashStep = 0, onClose, onDone = onClose } = props;
  const [parts] = useState(() => new Map<string, string>());
  const [id] = useState(newClientEventId);
  // What comes by a code is booked before this payment is.
  const [owed] = useState(goods.balance_minor);
  const nota = saidNumber(goods);
  const [isCash, setCash] = useState(true);
  const onMethods = useCallback((methods: readonly string[]) => setCash(methods.join() === 'cash'), []);
  const { cash } = preorderPayRestCash(amount, { outlet: 'none', cashStep, cashDirection: 'down' });
  return (
    <PaymentSheet
      due={(isCash && cash) || amount}
      onMethods={onMethods}
      title={props.title ?? `${nota} ${goods.customer_name}`}
      // What comes by a code for goods that have left goes back by itself.
      {...(goods.status !== 'collected' && { billId: serverBillId({ orderId: goods.order_id }) })}
      {...(props.methods && { methods: props.methods, parts: false })}
      nextLabel={props.nextLabel ?? t('titipanHandover.next')}
      onPay={async (tenders) => {
        await requireShift();
        if (isCash && cash === 0) throw new DisplayError(t('titipanPay.noCoin', { amount: fmtIDR(amount) }));
        const taken = addAmounts(tenders.map((tender) => tender.amount));
        await payAllAhead(goods, tenders, parts, t);
        props.onPaid?.(taken);
        const left = owed - taken;
        return {
          kind: 'noSale',
          isPart: left > 0,
          id,
          note: t('titipanPay.done', { nota, amount: fmtIDR(left) }),
        };
      }}
      onClose={onClose}
      onDone={onDone}
    />
  );
}

const styles = StyleSheet.create({
  amounts: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  amount: { flex: 1 },
  half: { flexGrow: 1, flexBasis: '45%' },
});

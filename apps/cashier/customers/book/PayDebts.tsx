import { addAmounts } from '@meradin/domain/money/amounts';
import type { Tender } from '@meradin/wire/bills/bills';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import type { CustomerDebt } from '@meradin/wire/customers/debts';
import { useRef, useState } from 'react';
import { debtOutstanding, payDebt } from '../../api/customers/debts';
import { DisplayError } from '../../api/http/apiError';
import { apiErrorCodeOf } from '../../api/http/errors';
import { translateApiError } from '../../api/http/translateApiError';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useToast } from '../../kit/toast/useToast';
import { printsByItself } from '../../payment/afterPayment';
import { PaymentSheet } from '../../payment/PaymentSheet';
import type { PaidResult } from '../../payment/paidSale';
import { printFirstReceipt } from '../../printer/slips/printReceiptForOrder';
import { requireShift } from '../../shift/needShift';
import { notifyShiftCashChanged } from '../../shift/shiftCashSignal';

/** Ways that bring money; a debt can't be paid with another promise. */
const METHODS = ['cash', 'qris', 'qris_static', 'edc_card', 'debit', 'credit', 'ewallet', 'transfer'];

interface PayDebtsProps {
  member: Pick<ListedCustomer, 'name'>;
  debts: readonly CustomerDebt[];
  outletId: string;
  /** Something was paid, if not everything. */
  onChanged: () => void;
  onClose: () => void;
}

/** Takes one payment for several old sales, the oldest first. Each is booked by itself and has its own receipt. */
export function PayDebts({ member, debts, outletId, onChanged, onClose }: PayDebtsProps) {
  const t = useT();
  const toast = useToast();
  // They stay what they were when the sheet opened: a list that is read anew must not change the sum under a hand.
  const [asked] = useState(debts);
  const eventIds = useRef(new Map(asked.map(({ id }) => [id, newClientEventId()])));
  const [settled, setSettled] = useState<readonly string[]>([]);
  const [notice, setNotice] = useState<string>();
  const [inHand, setInHand] = useState<Tender>();
  const open = asked.filter(({ id }) => !settled.includes(id));
  const due = addAmounts(open.map(debtOutstanding));

  const pay = async (tenders: readonly Tender[]): Promise<PaidResult> => {
    await requireShift();
    const [tender] = tenders;
    if (!tender) throw new Error('debts: a payment without money');
    const paid: CustomerDebt[] = [];
    let last = '';
    for (const debt of open) {
      try {
        const answer = await payDebt({
          debtId: debt.id,
          outletId,
          payment: partOf(tender, debtOutstanding(debt), debt === open.at(-1)),
          clientEventId: eventIds.current.get(debt.id)!,
        });
        last = answer.settlement_order_id;
        // The money is booked: paper that fails can be printed again from the sale.
        if (printsByItself()) printFirstReceipt(last).catch(() => toast.show(t('tx.toast.printFailed')));
        paid.push(debt);
      } catch (error) {
        // Another till has taken the money for this one: the others are still to be paid.
        const isGone = apiErrorCodeOf(error) === 'debt_overpaid' && debt !== open.at(-1);
        const ended = isGone ? [...paid, debt] : paid;
        if (ended.length === 0) throw error;
        setSettled([...settled, ...ended.map(({ id }) => id)]);
        onChanged();
        const done = addAmounts(paid.map(debtOutstanding));
        const left = due - addAmounts(ended.map(debtOutstanding));
        const told = isGone
          ? t('members.settle.elsewhereTpl', {
              paid: fmtIDR(debtOutstanding(debt)),
              left: fmtIDR(left),
            })
          : t('members.settle.partialTpl', {
              paid: fmtIDR(done),
              left: fmtIDR(left),
              detail: translateApiError(error, t, 'members.pay.error'),
            });
        // The sheet is drawn anew for what is left, and for the rest of the money that the cashier holds.
        setNotice(told);
        const { tendered_amount = tender.amount } = tender;
        setInHand({ ...tender, amount: left, tendered_amount: tendered_amount - done });
        throw new DisplayError(told);
      }
    }
    notifyShiftCashChanged();
    onChanged();
    return { kind: 'noSale', id: last };
  };

  return (
    <PaymentSheet
      key={settled.length}
      due={due}
      title={t('members.payTitleTpl', { name: member.name })}
      methods={METHODS}
      parts={false}
      notice={notice}
      inHand={inHand}
      nextLabel={t('members.payDone')}
      onPay={pay}
      onClose={onClose}
      onDone={onClose}
    />
  );
}

/** What the guest gave, and the change, stand on the last receipt only. */
function partOf(
  { tendered_amount, change_amount, ...tender }: Tender,
  amount: number,
  isLast: boolean,
): Tender {
  if (!isLast || tendered_amount === undefined) return { ...tender, amount };
  const change = change_amount ?? 0;
  return { ...tender, amount, tendered_amount: amount + change, change_amount: change };
}

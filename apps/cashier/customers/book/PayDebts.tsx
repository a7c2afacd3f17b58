import type { Tender } from '@meradin/wire/bills/bills';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import type { CustomerDebt } from '@meradin/wire/customers/debts';
import { useState } from 'react';
import { debtOutstanding, payDebt } from '../../api/customers/debts';
import { ApiError, DisplayError } from '../../api/http/apiError';
import { apiErrorCode } from '../../api/http/errors';
import { translateApiError } from '../../api/http/translateApiError';
import { isRefusal } from '../../api/write/refusal';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { padMoney } from '../../kit/pad/padValue';
import { useToast } from '../../kit/toast/useToast';
import { printsByItself } from '../../payment/afterPayment';
import { PaymentSheet } from '../../payment/PaymentSheet';
import type { PaidResult } from '../../payment/paidSale';
import { requireShift } from '../../shift/needShift';
import { attemptFor, owedOf, remember, restOf, sharesOf } from './debtAttempt';
import { printDebtPaper } from './printDebtPaper';

interface PayDebtsProps {
  member: Pick<ListedCustomer, 'name'>;
  debts: readonly CustomerDebt[];
  outletId: string;
  /** Something was paid, if not everything. */
  onChanged: () => void;
  onClose: () => void;
}

/** Takes one payment for several old sales, the oldest first. Each is booked by itself; the paper names them all. */
export function PayDebts({ member, debts, outletId, onChanged, onClose }: PayDebtsProps) {
  const t = useT();
  const toast = useToast();
  const [attempt, setAttempt] = useState(() => attemptFor(debts));
  const [isSent, setSent] = useState(false);
  /** The part that is being chosen, with what was already typed. */
  const [part, setPart] = useState<number | null>(null);
  const owed = owedOf(attempt.debts);
  const title = t('members.payTitleTpl', { name: member.name });

  /** Another till has taken money for them, or the sale back. The sum stays under the hand, but somebody has to know. */
  const now = owedOf(debts);
  const isOther = !isSent && !attempt.sent && now !== owed;
  const warning = now > 0 ? t('members.pay.changedTpl', { now: fmtIDR(now) }) : t('members.pay.ended');

  const pay = async (tenders: readonly Tender[]): Promise<PaidResult> => {
    await requireShift();
    setSent(true);
    const [tender] = tenders;
    if (!tender) throw new Error('debts: a payment without money');
    const shares = sharesOf(attempt);
    const left = new Map<string, number>();
    let paid = 0;
    const settled: string[] = [];
    // The money is booked: paper that fails can be printed again from the sales.
    const print = () => {
      const [debt] = attempt.debts;
      if (debt && printsByItself())
        printDebtPaper(debt.customer_id, settled).catch(() => toast.show(t('tx.toast.printFailed')));
    };
    for (const [at, { debt, share }] of shares.entries()) {
      try {
        const answer = await payDebt({
          debtId: debt.id,
          outletId,
          payment: partOf(tender, share, at === shares.length - 1),
          clientEventId: attempt.ids.get(debt.id)!,
        });
        settled.push(answer.settlement_order_id);
        left.set(debt.id, answer.outstanding_minor);
        paid += share;
      } catch (error) {
        print();
        // Another till has taken money for this one: what it leaves is still to be paid.
        const outstanding = outstandingIn(error);
        if (outstanding !== undefined) left.set(debt.id, outstanding);
        const rest = restOf(attempt, paid, left);
        const inHand = handOver(tender, rest.amount, paid);
        const sent = isRefusal(error) ? undefined : [inHand];
        if (rest.debts.length === 0 || left.size === 0) {
          remember({ ...attempt, sent });
          throw error;
        }
        onChanged();
        const still = fmtIDR(rest.amount);
        const notice =
          outstanding === undefined
            ? t('members.settle.partialTpl', {
                paid: fmtIDR(paid),
                left: still,
                detail: translateApiError(error, t, 'members.pay.error'),
              })
            : t('members.settle.elsewhereTpl', {
                paid: fmtIDR(debtOutstanding(debt) - outstanding),
                left: still,
              });
        // The sheet is drawn anew for what is left, and for the rest of the money that the cashier holds.
        const next = { ...rest, notice, inHand, sent };
        remember(next);
        setAttempt(next);
        throw new DisplayError(notice);
      }
    }
    print();
    remember({ ...attempt, sent: undefined });
    onChanged();
    const rest = owed - paid;
    return {
      kind: 'noSale',
      id: settled.at(-1) ?? '',
      isPart: rest > 0,
      ...(rest > 0 && { note: t('members.part.doneTpl', { owed: fmtIDR(owed), rest: fmtIDR(rest) }) }),
    };
  };

  if (part !== null) {
    return (
      <PadEntrySheet
        open
        title={title}
        subtitle={t('members.part.ofTpl', { owed: fmtIDR(owed) })}
        max={owed}
        initial={part > 0 && part < owed ? String(part) : ''}
        replaceOnType
        liveLine={(text) => t('paysheet.depositRestTpl', { rest: fmtIDR(owed - padMoney(text)) })}
        namesSum
        primaryLabel={t('saldo.toPayment')}
        onClose={() => setPart(null)}
        onSubmit={(text) => {
          setAttempt({ ...attempt, amount: padMoney(text) });
          setPart(null);
        }}
      />
    );
  }
  return (
    <PaymentSheet
      key={`${attempt.debts.length} ${attempt.amount}`}
      due={attempt.amount}
      title={title}
      // All that brings money: a promise, a voucher or a balance is only offered where a sheet asks for it.
      parts={false}
      notice={attempt.notice}
      warning={isOther ? warning : undefined}
      inHand={attempt.inHand}
      uncertain={attempt.sent}
      nextLabel={t('members.payDone')}
      // What nobody has answered can only be sent again as it was.
      onDeposit={attempt.sent ? undefined : setPart}
      onPay={pay}
      onClose={onClose}
      onDone={onClose}
    />
  );
}

/** What a debt still leaves open, where the server has refused more than that. */
function outstandingIn(error: unknown): number | undefined {
  if (apiErrorCode(error) !== 'debt_overpaid' || !(error instanceof ApiError)) return;
  return Number(error.body?.outstanding_minor ?? 0);
}

/** The money that the cashier holds once a part of it is booked. */
function handOver({ tendered_amount: given, ...tender }: Tender, amount: number, booked: number): Tender {
  return { ...tender, amount, ...(given !== undefined && { tendered_amount: given - booked }) };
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

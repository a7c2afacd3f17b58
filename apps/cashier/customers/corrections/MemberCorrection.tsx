/*
 * Describes each kind of correction as settings for the same sheet, then draws the sheet for the
 * kind asked for. Points are only booked, while changes of saldo also queue a slip. Where cash
 * leaves the till, the order is shift, booking, drawer, slip, so no money is announced before the
 * server has agreed. Figures in the previews are worked out here, but the closing balance on a
 * slip comes from the server's reply.
 */
import { saldoCashOutFace } from '@meradin/domain/saldo/saldoShares';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import type { StoredValue } from '@meradin/wire/customers/storedValue';
import { grantPoints } from '../../api/customers/loyalty';
import { adjustSaldo, cashOutSaldo, voidSaldoTopUp } from '../../api/customers/storedValue';
import { useT } from '../../i18n/I18nProvider';
import { fmtCount } from '../../kit/format/count';
import { fmtIDR } from '../../kit/format/money';
import { useToast } from '../../kit/toast/useToast';
import { receiptActions } from '../../payment/receiptActions';
import { requireShift } from '../../shift/needShift';
import { CorrectionSheet, type CorrectionSheetProps } from './CorrectionSheet';
import { printSaldoSlip, type SaldoSlip } from './saldoSlip';

export type CorrectionKind = 'points' | 'adjust' | 'cashOut' | 'voidTopUp';

interface MemberCorrectionProps {
  kind: CorrectionKind;
  member: ListedCustomer;
  /**
   * While it is undefined, both balances count as 0 and nothing can be taken.
   */
  saldo: StoredValue | undefined;
  outletId: string;
  onSaved: () => void;
  onClose: () => void;
}

/** What a manager can put right for a member, each in the same sheet. */
export function MemberCorrection({ kind, member, saldo, outletId, ...ends }: MemberCorrectionProps) {
  const t = useT();
  const toast = useToast();
  const { id: customerId, name, loyalty_points: points } = member;
  // `face` is all that the member can spend, `paid` the part that can be paid out in cash.
  const { balance_minor: face, paid_balance: paid } = saldo ?? { balance_minor: 0, paid_balance: 0 };
  // Nobody waits for the paper: if it fails, a toast says so, and the booking doesn't look like a
  // failure. `before` is the balance of the render that started the save, so a later refresh
  // doesn't alter it.
  const print = (slip: Omit<SaldoSlip, 'memberName' | 'before'>) =>
    void printSaldoSlip({ ...slip, memberName: name, before: face }).catch(() =>
      toast.show(t('tx.toast.printFailed')),
    );

  // Call it only after the booking has succeeded, as it opens the drawer and tells the cashier to
  // hand over the money. A till without `kickDrawer` still shows the toast.
  const handOver = (id: string, amount: number) => {
    receiptActions.get().kickDrawer?.(id);
    toast.show(t('saldo.handOverTpl', { amount: fmtIDR(amount), name }), { tone: 'success', ms: 8000 });
  };
  // A void concerns the first entry alone, so this relies on the newest one standing first.
  const [latest] = saldo?.entries ?? [];
  // The translated text, not the key, becomes the saved reason.
  const usual = (...keys: string[]) => keys.map((key) => t(`correction.reason.${key}`));

  // The record type demands a sheet for each kind, so a new kind doesn't compile until it is
  // described here.
  const sheets: Record<CorrectionKind, Omit<CorrectionSheetProps, 'memberId' | 'onSaved' | 'onClose'>> = {
    points: {
      title: t('points.changeOfTpl', { name }),
      subtitle: t('points.nowTpl', { n: fmtCount(points) }),
      capability: 'loyalty.points.adjust',
      balance: Math.max(0, points),
      reasons: usual('gift', 'oldCard', 'mistake'),
      // Uses the real count even below zero, while `balance` stops at 0: with −10 points nothing
      // can be taken, and adding 30 shows 20.
      about: (change) => t('points.afterTpl', { n: fmtCount(points + change) }),
      submitLabel: t('common.save'),
      save: (change, reason, approval) => grantPoints(customerId, { points: change, reason }, approval),
    },
    adjust: {
      title: t('saldo.adjustOfTpl', { name }),
      subtitle: t('saldo.nowTpl', { amount: fmtIDR(face) }),
      capability: 'customer.stored_value.adjust',
      balance: face,
      isMoney: true,
      reasons: usual('mistake', 'sorry'),
      about: (change) => t('saldo.afterTpl', { amount: fmtIDR(face + change) }),
      submitLabel: t('common.save'),
      // The amount keeps its sign here, on the wire and on the slip.
      save: async (amount, reason, approval) => {
        const { tx_id, balance } = await adjustSaldo({ customerId, outletId, amount, reason }, approval);
        print({ id: tx_id, titleKey: 'saldo.adjust', amount, after: balance, reason });
      },
    },
    voidTopUp: {
      title: t('saldo.voidTopUp'),
      subtitle: t('saldo.nowTpl', { amount: fmtIDR(face) }),
      capability: 'customer.stored_value.void',
      balance: face,
      isMoney: true,
      takesOnly: true,
      fixed: latest?.amount_minor,
      reasons: ['wrongAmount', 'wrongMember', 'cancelled'].map((key) => t(`saldo.voidReason.${key}`)),
      // Two figures differ where a bonus was given: for an entry with `amount_minor` 110,000 and
      // `paid_minor` 100,000, the cash is 100,000 but the saldo falls by 110,000.
      about: (change) =>
        [
          t('saldo.backInCashTpl', { amount: fmtIDR(latest?.paid_minor ?? 0) }),
          t('saldo.afterTpl', { amount: fmtIDR(Math.max(0, face + change)) }),
        ].join(' · '),
      submitLabel: t('saldo.voidTopUp'),
      // The change is ignored because it is the whole entry; the server gets the entry's id and
      // the cash part.
      save: async (_change, reason, approval) => {
        if (!latest) return;
        // Must stay ahead of the booking: if this rejects, nothing has been booked and no cash is
        // due.
        await requireShift();
        const { id: txId, paid_minor: amount } = latest;
        const { balance } = await voidSaldoTopUp({ customerId, outletId, txId, amount, reason }, approval);
        // The prefix keeps the void's id apart from that of the top-up it undoes.
        handOver(`void-${txId}`, amount);
        print({ id: `void-${txId}`, titleKey: 'saldo.kind.topup_void', amount, after: balance, reason });
      },
    },
    cashOut: {
      title: t('saldo.cashOutOfTpl', { name }),
      subtitle: t('saldo.cashableTpl', { amount: fmtIDR(paid) }),
      capability: 'customer.stored_value.adjust',
      balance: paid,
      isMoney: true,
      takesOnly: true,
      reasons: usual('moneyBack', 'leaves'),
      // `change` is negative, so adding it leaves the lost bonus: if paying out 50,000 uses up
      // 55,000 of the face, then 55,000 − 50,000 = 5,000 is forfeited. Without a loss that part is
      // filtered out.
      about: (change) => {
        const gone = saldoCashOutFace(-change, paid, face);
        const bonus = gone + change;
        return [
          t('saldo.afterTpl', { amount: fmtIDR(face - gone) }),
          bonus > 0 && t('saldo.forfeitTpl', { amount: fmtIDR(bonus) }),
        ]
          .filter(Boolean)
          .join(' · ');
      },
      submitLabel: t('saldo.payOut'),
      save: async (change, reason, approval) => {
        await requireShift();
        // The server, the toast and the slip take the cash as a positive number.
        const amount = -change;
        const paidOut = await cashOutSaldo({ customerId, outletId, amount, reason }, approval);
        const { tx_id: id, balance: after, forfeited_bonus: forfeitedBonus } = paidOut;
        handOver(id, amount);
        print({ id, titleKey: 'saldo.cashOut', amount, forfeitedBonus, after, reason });
      },
    },
  };
  return <CorrectionSheet memberId={customerId} {...sheets[kind]} {...ends} />;
}

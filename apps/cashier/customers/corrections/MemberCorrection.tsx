import { saldoCashOutFace } from '@meradin/domain/saldo/saldoShares';
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import type { StoredValue } from '@meradin/wire/customers/storedValue';
import { grantPoints } from '../../api/customers/loyalty';
import { adjustSaldo, cashOutSaldo } from '../../api/customers/storedValue';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { receiptActions } from '../../payment/receiptActions';
import { requireShift } from '../../shift/needShift';
import { notifyShiftCashChanged } from '../../shift/shiftCashSignal';
import { CorrectionSheet, type CorrectionSheetProps } from './CorrectionSheet';

export type CorrectionKind = 'points' | 'adjust' | 'cashOut';

interface MemberCorrectionProps {
  kind: CorrectionKind;
  member: ListedCustomer;
  saldo: StoredValue | undefined;
  outletId: string;
  onSaved: () => void;
  onClose: () => void;
}

/** What a manager can put right for a member, each in the same sheet. */
export function MemberCorrection({ kind, member, saldo, outletId, ...ends }: MemberCorrectionProps) {
  const t = useT();
  const { id: customerId, name, loyalty_points: points } = member;
  const { balance_minor: face, paid_balance: paid } = saldo ?? { balance_minor: 0, paid_balance: 0 };

  const sheets: Record<CorrectionKind, Omit<CorrectionSheetProps, 'memberId' | 'onSaved' | 'onClose'>> = {
    points: {
      title: t('points.changeOfTpl', { name }),
      subtitle: t('points.nowTpl', { n: fmtNum(points) }),
      capability: 'loyalty.points.adjust',
      balance: Math.max(0, points),
      about: (change) => t('points.afterTpl', { n: fmtNum(points + change) }),
      submitLabel: t('common.save'),
      save: (change, reason, approval) => grantPoints(customerId, { points: change, reason }, approval),
    },
    adjust: {
      title: t('saldo.adjustOfTpl', { name }),
      subtitle: t('saldo.nowTpl', { amount: fmtIDR(face) }),
      capability: 'customer.stored_value.adjust',
      balance: face,
      isMoney: true,
      about: (change) => t('saldo.afterTpl', { amount: fmtIDR(face + change) }),
      submitLabel: t('common.save'),
      save: (amount, reason, approval) => adjustSaldo({ customerId, outletId, amount, reason }, approval),
    },
    cashOut: {
      title: t('saldo.cashOutOfTpl', { name }),
      subtitle: t('saldo.cashableTpl', { amount: fmtIDR(paid) }),
      capability: 'customer.stored_value.adjust',
      balance: paid,
      isMoney: true,
      takesOnly: true,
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
        const { tx_id } = await cashOutSaldo({ customerId, outletId, amount: -change, reason }, approval);
        receiptActions.get().kickDrawer?.(tx_id);
        notifyShiftCashChanged();
      },
    },
  };
  return <CorrectionSheet memberId={customerId} {...sheets[kind]} {...ends} />;
}

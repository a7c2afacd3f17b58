/*
 * Lists the movements of one member's balance and offers the corrections to it. No balance is
 * changed here: a press on an action only hands its kind to onCorrect, and the caller carries on
 * from there. What the sheet does itself is print the receipt of a top-up again, with a toast for
 * the outcome. The two permissions are asked for apart, so somebody may be offered the void
 * without the other two actions, or the reverse.
 */
import type { StoredValue } from '@meradin/wire/customers/storedValue';
import { translateApiError } from '../../api/http/translateApiError';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { Rupiah } from '../../kit/text/Rupiah';
import { useToast } from '../../kit/toast/useToast';
import { printReceiptForOrder } from '../../printer/slips/printReceiptForOrder';
import { useHasPrinter } from '../../printer/useHasPrinter';
import { useGuarded } from '../../session/approval/useGuarded';
import { LedgerSheet, ledgerFigure } from '../corrections/LedgerSheet';

interface SaldoLedgerProps {
  name: string;
  saldo: StoredValue;
  when: (at: string) => string;
  /** Something about this member has to be made sure of first. */
  isFixed: boolean;
  onCorrect: (kind: 'adjust' | 'cashOut' | 'voidTopUp') => void;
  onClose: () => void;
}

/** How a balance came and went, and what a manager can put right in it. */
export function SaldoLedger({ name, saldo, when, isFixed, onCorrect, onClose }: SaldoLedgerProps) {
  const t = useT();
  const { isOffered } = useGuarded('customer.stored_value.adjust');
  // Voiding also needs a top-up as the first entry of the list. When another kind of movement
  // stands there, the action is left out and not merely disabled.
  const { isOffered: mayVoid } = useGuarded('customer.stored_value.void');
  const toast = useToast();
  // Without a printer no row gets a print action. With one, only top-ups that carry an order id
  // do, since the reprint is asked for by that id.
  const hasPrinter = useHasPrinter();
  // An unsupported outcome ends without a word, queued gets the reprint toast, and whatever else
  // comes back is told as still printing. Errors are caught in here because the row calls this
  // with void, so nobody else would handle a rejection.
  const reprint = useOneAtATime(async (orderId: string) => {
    try {
      const outcome = await printReceiptForOrder(orderId);
      if (outcome === 'unsupported') return;
      toast.show(t(outcome === 'queued' ? 'paysheet.reprintToast' : 'print.receiptStillPrinting'));
    } catch (error) {
      toast.show(translateApiError(error, t, 'tx.toast.printFailed'), { tone: 'warn' });
    }
  });
  const { balance_minor: balance, paid_balance: paid, entries } = saldo;
  return (
    <LedgerSheet
      title={t('saldo.ofTpl', { name })}
      figure={<Rupiah amount={balance} style={ledgerFigure} />}
      notes={[balance > paid && t('saldo.bonusInTpl', { amount: fmtIDR(balance - paid) })]}
      rows={entries.map((entry) => ({
        id: entry.id,
        title: t(`saldo.kind.${entry.kind}`),
        sub: [
          entry.order_number,
          when(entry.created_at),
          entry.kind === 'topup' && entry.bonus_minor > 0
            ? t('saldo.bonusTpl', { amount: fmtIDR(entry.bonus_minor) })
            : entry.actor_name,
          entry.approver_name && t('correction.approvedTpl', { name: entry.approver_name }),
          entry.reason,
        ],
        amount: entry.amount_minor,
        onPrint:
          hasPrinter && entry.kind === 'topup' && entry.order_id
            ? () => void reprint(entry.order_id!)
            : undefined,
      }))}
      actions={[
        ...(mayVoid && entries[0]?.kind === 'topup'
          ? [
              {
                label: t('saldo.voidTopUp'),
                icon: I.RotateCcw,
                disabled: isFixed,
                onPress: () => onCorrect('voidTopUp'),
              },
            ]
          : []),
        ...(isOffered
          ? [
              {
                label: t('saldo.adjust'),
                icon: I.Pencil,
                disabled: isFixed,
                onPress: () => onCorrect('adjust'),
              },
              {
                label: t('saldo.cashOut'),
                icon: I.Cash,
                disabled: isFixed || paid === 0,
                // Cashing out looks at the paid part and not at the whole balance: 10.000 that is
                // all bonus leaves paid at 0, and the action disabled.
                onPress: () => onCorrect('cashOut'),
              },
            ]
          : []),
      ]}
      onClose={onClose}
    />
  );
}

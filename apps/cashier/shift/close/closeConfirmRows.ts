import { formatIDR } from '@meradin/domain/money/formatIDR';
import type { Translate } from '../../i18n/translate';

export interface ConfirmRow {
  id: 'changed' | 'cash' | 'noncash';
  tone: 'ok' | 'short' | 'over' | 'muted';
  text: string;
}

/** Stays together where the line wraps. */
const amountText = (amount: number) => formatIDR(amount).replaceAll(' ', '\u00a0');

/** What a person should know before the shift ends: the drawer's difference, and what nobody has compared. */
export function closeConfirmRows(
  close: {
    /** Missing when there was nothing to count. */
    cash?: { counted: number; expected: number };
    unchecked: readonly { label: string; amount: number }[];
    /** The sum has become another since the person saw it. */
    hasChanged?: boolean;
  },
  t: Translate,
): ConfirmRow[] {
  const { cash, unchecked } = close;
  const rows: ConfirmRow[] = close.hasChanged
    ? [{ id: 'changed', tone: 'over', text: t('closeShift.confirm.changed') }]
    : [];
  if (cash) {
    const counted = amountText(cash.counted);
    const difference = cash.counted - cash.expected;
    rows.push(
      difference === 0
        ? { id: 'cash', tone: 'ok', text: t('closeShift.confirm.cashMatchTpl', { counted }) }
        : {
            id: 'cash',
            tone: difference < 0 ? 'short' : 'over',
            text: t('closeShift.confirm.cashGapTpl', {
              counted,
              expected: amountText(cash.expected),
              gap: `${difference < 0 ? '−' : '+'}${amountText(Math.abs(difference))}`,
            }),
          },
    );
  }
  if (unchecked.length > 0) {
    const list = unchecked.map(({ label, amount }) => `${label} ${amountText(amount)}`).join(', ');
    rows.push({ id: 'noncash', tone: 'muted', text: t('closeShift.confirm.noncashTpl', { list }) });
  }
  return rows;
}

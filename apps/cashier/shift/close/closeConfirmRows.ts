import { formatIDR } from '@meradin/domain/money/formatIDR';
import type { Translate } from '../../i18n/translate';

export interface ConfirmRow {
  /** Of a difference beside the cash, its way to pay. */
  id: string;
  tone: 'ok' | 'short' | 'over' | 'muted';
  text: string;
}

interface Found {
  counted: number;
  expected: number;
}
type Amounts = Record<'counted' | 'expected' | 'gap', string>;

/** Stays together where the line wraps. */
const amountText = (amount: number) => formatIDR(amount).replaceAll(' ', '\u00a0');

function gap({ counted, expected }: Found, text: (amounts: Amounts) => string): Omit<ConfirmRow, 'id'> {
  const difference = counted - expected;
  return {
    tone: difference < 0 ? 'short' : 'over',
    text: text({
      counted: amountText(counted),
      expected: amountText(expected),
      gap: `${difference < 0 ? '−' : '+'}${amountText(Math.abs(difference))}`,
    }),
  };
}

/** What a person should know before the shift ends: each difference that was found, and what nobody has compared. */
export function closeConfirmRows(
  close: {
    /** Missing when there was nothing to count. */
    cash?: Found;
    /** The other ways to pay; `counted` is null where nobody has compared. */
    others: readonly ({ method: string; label: string } & (Found | { counted: null; expected: number }))[];
    /** The sum has become another since the person saw it. */
    hasChanged?: boolean;
  },
  t: Translate,
): ConfirmRow[] {
  const { cash, others } = close;
  const rows: ConfirmRow[] = close.hasChanged
    ? [{ id: 'changed', tone: 'over', text: t('closeShift.confirm.changed') }]
    : [];
  if (cash) {
    const counted = amountText(cash.counted);
    rows.push(
      cash.counted === cash.expected
        ? { id: 'cash', tone: 'ok', text: t('closeShift.confirm.cashMatchTpl', { counted }) }
        : { id: 'cash', ...gap(cash, (amounts) => t('closeShift.confirm.cashGapTpl', amounts)) },
    );
  }
  for (const { method, label, counted, expected } of others) {
    if (counted === null || counted === expected) continue;
    const text = (amounts: Amounts) => t('closeShift.confirm.otherGapTpl', { label, ...amounts });
    rows.push({ id: method, ...gap({ counted, expected }, text) });
  }
  const unchecked = others.filter(({ counted }) => counted === null);
  if (unchecked.length > 0) {
    const list = unchecked.map(({ label, expected }) => `${label} ${amountText(expected)}`).join(', ');
    rows.push({ id: 'noncash', tone: 'muted', text: t('closeShift.confirm.noncashTpl', { list }) });
  }
  return rows;
}

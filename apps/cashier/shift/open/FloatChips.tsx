import { formatIDR, formatNumber } from '@meradin/domain/money/formatIDR';
import type { PriorClosedShift } from '../../api/shift/shifts';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { isDrawerCounted, openFloatChips } from './openingFloat';
import { QuickAmount } from './QuickAmount';

const TEXTS = {
  drawer: 'phone.auth.shift.lastCountTpl',
  last: 'phone.auth.shift.lastFloatTpl',
} as const;

/** Quick amounts in a row that scrolls sideways. */
export function FloatChips({
  prior,
  ...chip
}: {
  prior: PriorClosedShift | null;
  chosen: number;
  onPick: (amount: number) => void;
  disabled: boolean;
}) {
  const t = useT();
  // Where nobody has counted, it is what should be there.
  const texts = isDrawerCounted(prior) ? TEXTS : { ...TEXTS, drawer: 'phone.auth.shift.shouldBeTpl' };
  return (
    <ChipRow inset={16}>
      {openFloatChips(prior).map(({ kind, amount }) => (
        <QuickAmount
          {...chip}
          key={amount}
          amount={amount}
          text={kind === 'preset' ? formatNumber(amount) : t(texts[kind], { amount: formatIDR(amount) })}
        />
      ))}
    </ChipRow>
  );
}

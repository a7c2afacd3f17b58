/*
 * Edits the discount of the whole cart through a number pad. `DiscountSheet` reads the price base
 * and the present discount and hands them to `DiscountPad`, which knows nothing of the cart and
 * reports a plain number through `onSave`. That number goes into the cart, the sheet closes, and a
 * toast tells what changed.
 */
import { useT } from '../i18n/I18nProvider';
import { fmtIDR } from '../kit/format/money';
import { PadEntrySheet } from '../kit/pad/PadEntrySheet';
import { useToast } from '../kit/toast/useToast';
import { changeCart, useCart } from './cartStore';
import { closeSheet } from './sheets';
import { useTotals } from './useTotals';

/** Takes an amount off the whole bill. */
export function DiscountSheet() {
  const t = useT();
  const toast = useToast();
  const { discountBase } = useTotals();
  const discount = useCart((cart) => cart.discount);
  const apply = (amount: number) => {
    // An amount of 0 becomes null, so what is stored here is either a positive discount or none.
    const next = amount > 0 ? { amount, reason: t('totals.manualDiscount') } : null;
    changeCart((cart) => ({ ...cart, discount: next }));
    closeSheet();
    // `discount` is the value from before the change, so saving 0 tells of a removal only if there
    // was something to remove.
    if (next) toast.show(t('toast.manualDiscountApplied', { amount: fmtIDR(amount) }), { tone: 'success' });
    else if (discount) toast.show(t('toast.manualDiscountRemoved'));
  };
  return (
    <DiscountPad
      title={t('totals.discount')}
      of={discountBase}
      share={(percent) => t('discountSheet.shareTpl', { percent })}
      before={discount?.amount ?? 0}
      onClose={closeSheet}
      onSave={apply}
    />
  );
}

/** Asks how much is taken off, and says what share of the price that is. */
export function DiscountPad(props: {
  title: string;
  of: number;
  share: (percent: number) => string;
  before: number;
  onClose: () => void;
  /** 0 takes the discount away. */
  onSave: (amount: number) => void;
}) {
  const t = useT();
  // The live line rounds to whole percents: 5000 off 20000 gives 25. An `of` of 0 is divided by as
  // 1, which keeps the share a number.
  const { of, before, onSave } = props;
  return (
    <PadEntrySheet
      open
      title={props.title}
      subtitle={t('discountSheet.ofTpl', { amount: fmtIDR(of) })}
      max={of}
      initial={before ? `${before}` : ''}
      replaceOnType
      liveLine={(text) => props.share(Math.round((Number(text) / Math.max(1, of)) * 100))}
      primaryLabel={t('common.save')}
      secondary={
        before ? { label: t('discountSheet.remove'), danger: true, onPress: () => onSave(0) } : undefined
      }
      onClose={props.onClose}
      onSubmit={(text) => onSave(Number(text))}
    />
  );
}

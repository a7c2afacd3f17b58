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
    const next = amount > 0 ? { amount, reason: t('totals.manualDiscount') } : null;
    changeCart((cart) => ({ ...cart, discount: next }));
    closeSheet();
    if (next) toast.show(t('toast.manualDiscountApplied', { amount: fmtIDR(amount) }), { tone: 'success' });
    else if (discount) toast.show(t('toast.manualDiscountRemoved'));
  };
  return (
    <PadEntrySheet
      open
      title={t('totals.discount')}
      subtitle={t('discountSheet.ofTpl', { amount: fmtIDR(discountBase) })}
      max={discountBase}
      initial={discount ? `${discount.amount}` : ''}
      replaceOnType
      liveLine={(text) =>
        t('discountSheet.shareTpl', { percent: Math.round((Number(text) / Math.max(1, discountBase)) * 100) })
      }
      primaryLabel={t('common.save')}
      secondary={
        discount ? { label: t('discountSheet.remove'), danger: true, onPress: () => apply(0) } : undefined
      }
      onClose={closeSheet}
      onSubmit={(text) => apply(Number(text))}
    />
  );
}

import { computePresetDiscount } from '@meradin/domain/promo/presetDiscount';
import { ScrollView, StyleSheet } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { useDiscountPresets } from '../../api/promo/discountPresets';
import type { ManualDiscount } from '../../cart/cart';
import { changeCart, getCart, useCart } from '../../cart/cartStore';
import { useTotals } from '../../cart/useTotals';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { useToast } from '../../kit/toast/useToast';
import { keepBillDiscount } from '../../submit/billDiscounts';
import { closeSheet } from '../sheets';
import { endSplit } from '../split/splitLock';
import { DiscountPad } from './DiscountPad';
import { useDiscountLimit } from './useDiscountLimit';

/** Takes an amount off the whole bill. */
export function DiscountSheet() {
  const t = useT();
  const toast = useToast();
  const limit = useDiscountLimit();
  const presets = useDiscountPresets() ?? [];
  const { discountBase } = useTotals();
  const discount = useCart((cart) => cart.discount);

  const apply = async (next: ManualDiscount | null) => {
    const { epoch } = getCart();
    if (next && !(await limit.allow({ ...getCart(), discount: next }))) return;
    try {
      await endSplit(getCart().orderId, t);
    } catch (error) {
      toast.show(translateApiError(error, t, 'split.error.unlockNeedsConnection'), { tone: 'danger' });
      return;
    }
    if (getCart().epoch !== epoch) return;
    changeCart((cart) => ({ ...cart, discount: next }));
    // The next news of the bill must not bring back one that was taken away.
    keepBillDiscount(getCart());
    closeSheet();
    if (next)
      toast.show(t('toast.manualDiscountApplied', { amount: fmtIDR(next.amount) }), { tone: 'success' });
    else if (discount) toast.show(t('toast.manualDiscountRemoved'));
  };

  const quick = presets
    .map((preset) => ({ ...preset, amount: computePresetDiscount(preset, discountBase) }))
    .filter(({ amount }) => amount > 0);
  return (
    <DiscountPad
      title={t('totals.discount')}
      of={discountBase}
      share={(percent) => t('discountSheet.shareTpl', { percent })}
      before={discount?.amount ?? 0}
      hint={limit.hint}
      quick={
        quick.length > 0 && (
          <ScrollView
            horizontal
            showsHorizontalScrollIndicator={false}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={styles.quick}
          >
            {quick.map(({ id, name, amount, kind, value, max_discount_minor }) => (
              <SelectChip
                key={id}
                label={`${name} −${fmtNum(amount)}`}
                selected={discount?.presetId === id}
                onPress={() => {
                  const rule = kind === 'percent' ? { kind, value, max_discount_minor } : undefined;
                  void apply({ amount, reason: name, presetId: id, rule });
                }}
              />
            ))}
          </ScrollView>
        )
      }
      onClose={closeSheet}
      onSave={(amount, reason, value) => {
        const rule = value ? { kind: 'percent' as const, value } : undefined;
        void apply(amount > 0 ? { amount, reason, rule } : null);
      }}
    />
  );
}

const styles = StyleSheet.create({ quick: { gap: 8 } });

import { useState } from 'react';
import { StyleSheet } from 'react-native';
import type { Cart } from '../../cart/cart';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useGuarded } from '../../session/approval/useGuarded';
import { DiscountPad } from './DiscountPad';
import { useDiscountLimit } from './useDiscountLimit';

/** What is taken off this line alone, by people who may do so. */
export function LineDiscountField(props: {
  /** The price of the line. */
  of: number;
  discount: number;
  onChange: (discount: number) => void;
  /** The order as it would be with it. */
  orderWith: (discount: number) => Cart;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const [isOpen, setOpen] = useState(false);
  const guard = useGuarded('sales.discount.manual', { subtitle: t('lineEditor.discount') });
  const limit = useDiscountLimit();
  const { of, discount, onChange } = props;
  const save = async (amount: number) => {
    if (amount > 0 && !(await limit.allow(props.orderWith(amount)))) return;
    onChange(amount);
    setOpen(false);
  };
  if (!guard.isOffered) return null;
  return (
    <>
      <Press
        disabled={of <= 0}
        onPress={() => void guard.run(() => setOpen(true))}
        style={[styles.field, { borderColor: theme.chipBorder }]}
      >
        <I.Tag size={18} color={theme.textSub} />
        <Text style={styles.label}>{t('lineEditor.discount')}</Text>
        {discount > 0 && (
          <Text style={[styles.amount, { color: theme.tonesGreen.fg }]}>{`−${fmtIDR(discount)}`}</Text>
        )}
        <I.Chevron size={18} color={theme.textMuted} />
      </Press>
      {isOpen && (
        <DiscountPad
          title={t('lineEditor.discount')}
          of={of}
          share={(percent) => t('lineEditor.discountShareTpl', { percent })}
          before={discount}
          onClose={() => setOpen(false)}
          hint={limit.hint}
          onSave={(amount) => void save(amount)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  field: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 14,
    borderWidth: 1.5,
    borderRadius: 14,
  },
  label: { flex: 1, fontSize: 15, lineHeight: 19, fontWeight: '600' },
  amount: { fontSize: 15, lineHeight: 19, fontWeight: '700', fontVariant: ['tabular-nums'] },
});

/*
 * Shows what is taken off one line and opens a pad to change it. A typed sum and a tapped preset
 * both become a LineDiscount and pass through the same save, which gets approval from the discount
 * limit or from the guard for manual discounts. The discount itself belongs to the caller and
 * comes back through onChange; the state held here is whether the pad is open.
 */
import { computePresetDiscount } from '@meradin/domain/promo/presetDiscount';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useDiscountPresets } from '../../api/promo/discountPresets';
import type { Cart } from '../../cart/cart';
import { type LineDiscount, NO_LINE_DISCOUNT } from '../../cart/linePatch';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { SelectChip } from '../../kit/controls/SelectChip';
import { fmtChange, fmtIDR, fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useGuarded } from '../../session/approval/useGuarded';
import { DiscountPad, type TypedDiscount } from './DiscountPad';
import { useDiscountLimit } from './useDiscountLimit';

/** What is taken off this line alone, by people who may do so. */
export function LineDiscountField(props: {
  name: string;
  /** The price of the line. */
  of: number;
  discount: LineDiscount;
  onChange: (discount: LineDiscount) => void;
  /** The order as it would be with it. */
  orderWith: (discount: LineDiscount) => Cart;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const [isOpen, setOpen] = useState(false);
  const guard = useGuarded('sales.discount.manual', { title: t('lineEditor.discount') });
  const limit = useDiscountLimit();
  const { name, of, discount, onChange } = props;
  // A line without a discount counts as 0, so the sums and comparisons below need no case of their
  // own for it.
  const { lineDiscount: before = 0, lineDiscountPresetId: presetId, lineDiscountReason: why } = discount;
  // The guard's subtitle shows the line's price before and after. For a price of 50000 that goes
  // from 5000 off to 10000 off, it tells of a change from 45000 to 40000.
  const save = (next: LineDiscount) => {
    // Taking a discount away leaves no order to measure, so the limit is skipped and the guard
    // alone decides.
    const order = next.lineDiscount ? props.orderWith(next) : null;
    const give = async () => {
      // Has to come before onChange: a refusal leaves the line as it was and the pad open for
      // another figure.
      if (order && !(await limit.allow(order))) return;
      onChange(next);
      setOpen(false);
    };
    // Whoever agrees to one beyond the limit has agreed to it.
    return order && limit.asks(order)
      ? give()
      : guard.run(give, { subtitle: `${name} · ${fmtChange(of - before, of - (next.lineDiscount ?? 0))}` });
  };
  // Reason and rule are added only when they were given, so a sum in rupiah without a reason
  // carries nothing but its amount. No preset is named, since the figure was typed.
  const saveTyped = ({ amount, why: typed, percent }: TypedDiscount) =>
    save(
      amount === 0
        ? NO_LINE_DISCOUNT
        : {
            lineDiscount: amount,
            ...(typed && { lineDiscountReason: typed }),
            ...(percent && { lineDiscountRule: { kind: 'percent', value: percent } }),
          },
    );
  // Whoever is not offered this permission sees no field at all, not even a discount the line
  // already has.
  if (!guard.isOffered) return null;
  return (
    <>
      <Press
        disabled={of <= 0}
        onPress={() => setOpen(true)}
        style={[styles.field, { borderColor: theme.chipBorder }]}
      >
        <I.Tag size={18} color={theme.textSub} />
        <Text numberOfLines={1} style={styles.label}>
          {(before > 0 && why) || t('lineEditor.discount')}
        </Text>
        {before > 0 && (
          <Text style={[styles.amount, { color: theme.tonesGreen.fg }]}>{`−${fmtIDR(before)}`}</Text>
        )}
        <I.Chevron size={18} color={theme.textMuted} />
      </Press>
      {isOpen && (
        <DiscountPad
          title={t('lineEditor.discount')}
          of={of}
          share={(percent, amount) =>
            t('lineEditor.discountLeavesTpl', { left: fmtIDR(of - amount), percent })
          }
          before={before}
          typed={presetId ? 0 : before}
          rule={discount.lineDiscountRule}
          why={presetId ? '' : why}
          onClose={() => setOpen(false)}
          hint={limit.hint}
          quick={<Presets of={of} chosenId={presetId} onPick={(next) => void save(next)} />}
          onSave={(typed) => void saveTyped(typed)}
        />
      )}
    </>
  );
}

/** What the business has ready, with what each comes to here. */
function Presets(props: {
  of: number;
  /**
   * Undefined when the present discount came from no preset; no chip is then marked.
   */
  chosenId: string | undefined;
  onPick: (discount: LineDiscount) => void;
}) {
  const presets = useDiscountPresets() ?? [];
  // flatMap computes and filters in one pass: an empty array drops the preset, and a single object
  // keeps it.
  const offered = presets.flatMap(({ id, name, kind, value, max_discount_minor }) => {
    const amount = computePresetDiscount({ kind, value, max_discount_minor }, props.of);
    // A preset that comes to nothing on this price would be a chip without effect. Saved, its 0
    // would also pass for a removal.
    if (amount === 0) return [];
    // A percentage keeps its rule, with its cap, so that the discount can follow the price. Other
    // kinds store just the amount worked out here, along with the preset's name as reason and its
    // id.
    const discount: LineDiscount = {
      lineDiscount: amount,
      lineDiscountReason: name,
      lineDiscountPresetId: id,
      ...(kind === 'percent' && { lineDiscountRule: { kind, value, max_discount_minor } }),
    };
    return { id, discount, label: `${name} −${fmtNum(amount)}` };
  });
  // Leaves out the row itself, so the pad holds no empty strip when no preset applies.
  if (offered.length === 0) return null;
  return (
    <ChipRow>
      {offered.map(({ id, discount, label }) => (
        <SelectChip
          key={id}
          label={label}
          selected={id === props.chosenId}
          onPress={() => props.onPick(discount)}
        />
      ))}
    </ChipRow>
  );
}

/**
 * The label takes the free width and is cut to one line, so the amount beside it stays whole.
 * Tabular figures give its digits equal width.
 */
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

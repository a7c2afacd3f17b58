/*
 * Lists the refundable lines of an order, each with a control for how much comes back and the
 * money this makes. Nothing chosen is kept here: a control reports a quantity, the list puts it
 * into a new map and hands that to choose, and the refund object returns new quantities and a new
 * preview. What a line was sold as decides whether it gets a stepper, a pad for decimals or no
 * control at all.
 */
import { formatIDR } from '@meradin/domain/money/formatIDR';
import type { RefundableLine } from '@meradin/domain/refund/refundableLine';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { RecentOrder, RecentOrderLine } from '../../api/transactions/recentOrders';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { CountStepper } from '../../kit/controls/CountStepper';
import { SelectChip } from '../../kit/controls/SelectChip';
import { timeSpan } from '../../kit/format/timeSpan';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { serialsOf } from '../states/groupOrderLines';
import { displayLineName, lineQtyTimesUnit, lineSerialsText, packageTimeText } from '../states/txLine';
import type { Refund } from './useRefund';

/** What was sold, and how much of each comes back. */
export function RefundLines({ order, refund }: { order: RecentOrder; refund: Refund }) {
  const t = useT();
  // Every change hands choose a complete map, not just the line that changed. The map is copied
  // first, so the one in the refund's state is not altered.
  const { lines, preview, quantities, choose } = refund;
  // Refundable lines hold quantities, while names, modifiers and units come from the order's own
  // lines. Each refundable line must therefore be found among these by its id.
  const soldById = new Map(order.lines.map((line) => [line.id, line]));
  const all = new Map(lines.map(({ orderItemId, maxQty }) => [orderItemId, maxQty]));
  // Lines with nothing left don't count against it: with at most 2 and 0 to give back, picking 2
  // of the first is already all. Pressing the chip then clears the choice, otherwise it takes the
  // most of each line.
  const isAll = lines.every(({ orderItemId, maxQty }) => quantities.get(orderItemId) === maxQty || !maxQty);
  return (
    <View>
      <View style={styles.head}>
        <Text style={styles.question}>{t('refundLineSheet.which')}</Text>
        <SelectChip
          label={t('refundLineSheet.all')}
          selected={isAll}
          onPress={() => choose({ picked: isAll ? new Map() : all })}
        />
      </View>
      {lines.map((line) => (
        <LineRow
          key={line.orderItemId}
          line={line}
          sold={soldById.get(line.orderItemId)!}
          parts={order.lines.filter((part) => part.parent_order_item_id === line.orderItemId)}
          back={preview.lines.find(({ orderItemId }) => orderItemId === line.orderItemId)}
          quantity={quantities.get(line.orderItemId) ?? 0}
          onChange={(quantity) => choose({ picked: new Map(quantities).set(line.orderItemId, quantity) })}
        />
      ))}
    </View>
  );
}

interface LineRowProps {
  line: RefundableLine;
  sold: RecentOrderLine;
  /** Of a package. */
  parts: readonly RecentOrderLine[];
  /**
   * Undefined while the preview has nothing for this line; the row then shows no amount. Otherwise
   * it shows net, tax and service together, so 25.000, 2.500 and 1.250 read as 28.750.
   */
  back: Refund['preview']['lines'][number] | undefined;
  quantity: number;
  /**
   * Takes the new quantity itself, not the difference to the one before.
   */
  onChange: (quantity: number) => void;
}

/**
 * The order of the cases matters. With nothing left there is only a text. A line with cut_parts
 * comes next, since its quantity need not be whole: the stepper knows just 0 and 1, and 1 stands
 * for all that is left, so with 0.5 left it reports 0.5. Whole numbers without a weight unit or
 * rental minutes get a plain stepper. Everything else goes to the pad, where rental time is
 * rounded to whole minutes.
 */
function LineRow({ line, sold, parts, back, quantity, onChange }: LineRowProps) {
  const t = useT();
  const theme = useThemeOnly();
  const lang = useCurrentLang();
  const name = displayLineName(sold, lang);
  // Two of one name may have been ordered in different ways.
  const choices = [
    ...sold.modifiers,
    ...parts.flatMap((part) => [displayLineName(part, lang), ...part.modifiers]),
  ].join(', ');
  // Of 3 sold with 2 left, the details say that 2 are left. They don't while all 3 can still come
  // back, nor at 0, where the text in place of the control says it.
  const { maxQty, soldQty } = line;
  // Only the first receipt row is read. Without a name it adds nothing, as empty details are
  // dropped before they are joined.
  const forWhom = sold.receipt_rows?.[0];
  const details = [
    choices,
    // A family pays the same for each of its children, and for each month.
    forWhom?.name && [forWhom.name, forWhom.text].filter(Boolean).join(', '),
    packageTimeText(sold, t, langToLocale(lang)) ??
      (sold.rental_minutes ? timeSpan(sold.rental_minutes, t) : lineQtyTimesUnit(sold)),
    maxQty < soldQty && maxQty > 0 && t('refundLineSheet.leftTpl', { n: String(maxQty).replace('.', ',') }),
    lineSerialsText(serialsOf(sold, parts), t),
    line.usesSession && t('refundLineSheet.session'),
  ];
  // A session line whose net is 0 shows no amount even when it is picked; its details already name
  // the session.
  return (
    <View
      role="group"
      aria-label={name}
      style={[styles.row, { borderColor: theme.rowRule }, maxQty === 0 && styles.gone]}
    >
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.name}>
          {name}
        </Text>
        <MutedText style={styles.detail}>
          {details.filter(Boolean).join(' · ')}
          {back && back.quantity > 0 && !(line.usesSession && back.net === 0) && (
            <Text style={[styles.back, { color: theme.text }]}>
              {`  ${formatIDR(back.net + back.tax + back.service)}`}
            </Text>
          )}
        </MutedText>
      </View>
      {maxQty === 0 ? (
        <MutedText style={styles.detail}>{t('refundLineSheet.isBack')}</MutedText>
      ) : sold.cut_parts ? (
        // Nobody gives back a part of a part.
        <CountStepper count={quantity > 0 ? 1 : 0} max={1} onChange={(count) => onChange(count * maxQty)} />
      ) : Number.isInteger(soldQty) && !sold.weight_unit_label && !sold.rental_minutes ? (
        <CountStepper count={Math.min(quantity, maxQty)} max={maxQty} onChange={onChange} />
      ) : (
        <Weight
          name={name}
          unit={sold.rental_minutes ? t('rental.minuteUnit') : sold.weight_unit_label}
          max={maxQty}
          weight={quantity}
          onChange={(amount) => onChange(sold.rental_minutes ? Math.round(amount) : amount)}
        />
      )}
    </View>
  );
}

/** Of what is sold by weight or by the hour, any part can come back. */
function Weight(props: {
  name: string;
  unit: string | undefined;
  max: number;
  /**
   * What is picked now. At 0 the pad opens with the whole rest instead, so that taking everything
   * needs no typing.
   */
  weight: number;
  onChange: (weight: number) => void;
}) {
  const t = useT();
  const [isOpen, open] = useState(false);
  const { name, unit, max, weight, onChange } = props;
  // Numbers are shown with a decimal comma, so 0.25 becomes "0,25". The pad starts from such a
  // text and hands one back, which onSubmit has to turn round again.
  const text = (value: number) => String(value).replace('.', ',');
  return (
    <>
      <SelectChip
        label={[text(weight), unit].filter(Boolean).join(' ')}
        accessibilityLabel={t('refundLineSheet.howMuchA11y')}
        selected={weight > 0}
        onPress={() => open(true)}
      />
      <PadEntrySheet
        open={isOpen}
        mode="decimal"
        title={name}
        subtitle={t('refundLineSheet.leftTpl', { n: [text(max), unit].filter(Boolean).join(' ') })}
        unit={unit}
        max={max}
        zeroOk
        initial={text(weight || max)}
        replaceOnType
        primaryLabel={t('refundLineSheet.take')}
        onClose={() => open(false)}
        onSubmit={(typed) => {
          // "0,25" becomes 0.25. Without the replacement Number would give NaN, and the fallback
          // would quietly make that 0, which takes the line out of the refund.
          onChange(Number(typed.replace(',', '.')) || 0);
          open(false);
        }}
      />
    </>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', paddingBottom: 8 },
  question: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 60,
    paddingVertical: 10,
    borderTopWidth: 1,
  },
  gone: { opacity: 0.6 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  detail: { fontSize: 13, lineHeight: 18 },
  back: { fontWeight: '700' },
});

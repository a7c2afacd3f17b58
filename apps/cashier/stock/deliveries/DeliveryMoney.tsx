import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import type { Delivery, DeliveryLine, DeliveryReturn } from '@meradin/wire/stock/deliveries';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { SelectChip } from '../../kit/controls/SelectChip';
import { fmtIDR } from '../../kit/format/money';
import { Note } from '../../kit/settings/Note';
import { useShiftGate } from '../../shift/shiftGate';

/** How the supplier makes up for what goes back. */
export function MoneyChips<Way extends DeliveryReturn['settles']>(props: {
  ways: readonly Way[];
  /** What is owed to them. */
  owed: number;
  chosen: Way | null | undefined;
  onChoose: (way: Way) => void;
}) {
  const t = useT();
  const { shift } = useShiftGate();
  const isThere = { bill: props.owed > 0, drawer: Boolean(shift), nothing: true };
  return (
    <ChipRow>
      {props.ways
        .filter((way) => isThere[way])
        .map((way) => (
          <SelectChip
            key={way}
            label={t(`deliveries.settles.${way}`)}
            selected={props.chosen === way}
            onPress={() => props.onChoose(way)}
          />
        ))}
    </ChipRow>
  );
}

interface Worth {
  was: number;
  now: number;
}

/** Of all that came, in rupiah, before and after one line is corrected. */
export function correctedWorth(
  { lines }: Delivery,
  line: DeliveryLine,
  { came, cost = line.unit_cost_micros }: { came: number; cost: number | null | undefined },
): Worth {
  const rupiah = (ofLine: (each: DeliveryLine) => number) =>
    Math.round(lines.reduce((sum, each) => sum + ofLine(each), 0) / MICROS_PER_RUPIAH);
  const wasOf = (each: DeliveryLine) => Number(each.quantity) * (each.unit_cost_micros ?? 0);
  const now = rupiah((each) => (each.id === line.id ? came * (cost ?? 0) : wasOf(each)));
  return { was: rupiah(wasOf), now };
}

/** The drawer gave as much as somebody had typed for the goods, so that may have been mistyped as well. */
export const cashToCorrect = ({ cash }: Delivery, worth: Worth): Worth | null =>
  cash && cash.amount_minor === worth.was && worth.now !== worth.was ? worth : null;

/** More was paid of the bill than it will come to. */
export function PaidTooMuch({ paid = 0, worth }: { paid: number | undefined; worth: Worth }) {
  const t = useT();
  // A bill of more than the goods has a total of its own, and keeps it.
  if (paid > worth.was || paid <= worth.now) return null;
  const more = fmtIDR(paid - worth.now);
  return <Note tone="gold">{t('deliveries.paidTpl', { paid: fmtIDR(paid), more })}</Note>;
}

export function CashChoice(props: {
  cash: Worth;
  chosen: boolean | null;
  onChoose: (isCorrected: boolean) => void;
}) {
  const t = useT();
  const { was, now } = props.cash;
  const chip = (isCorrected: boolean, amount: number) => (
    <SelectChip
      label={fmtIDR(amount)}
      selected={props.chosen === isCorrected}
      onPress={() => props.onChoose(isCorrected)}
    />
  );
  return (
    <CashQuestion text={t('deliveries.cash.askTpl', { amount: fmtIDR(was) })}>
      {chip(true, now)}
      {chip(false, was)}
    </CashQuestion>
  );
}

/** The same for whoever sees no costs: no sum is named. */
export function HiddenCashChoice(props: {
  chosen: boolean | null;
  onChoose: (isCorrected: boolean) => void;
}) {
  const t = useT();
  const chip = (isCorrected: boolean, key: string) => (
    <SelectChip
      label={t(key)}
      selected={props.chosen === isCorrected}
      onPress={() => props.onChoose(isCorrected)}
    />
  );
  return (
    <CashQuestion text={t('deliveries.cash.ask')}>
      {chip(true, 'deliveries.cash.wrong')}
      {chip(false, 'deliveries.cash.right')}
    </CashQuestion>
  );
}

/** Is kept for that question from the start: keys that gave way to it would be others under the same finger. */
export function CashRoom({ delivery: { cash, has_cash }, worth }: { delivery: Delivery; worth: Worth }) {
  const t = useT();
  if (has_cash) return <CashQuestion text={t('deliveries.cash.ask')} />;
  if (cash?.amount_minor !== worth.was) return null;
  return <CashQuestion text={t('deliveries.cash.askTpl', { amount: fmtIDR(worth.was) })} />;
}

/** Unseen without answers. */
function CashQuestion({ text, children }: { text: string; children?: ReactNode }) {
  return (
    <View aria-hidden={!children} style={[styles.question, !children && styles.unseen]}>
      <Note>{text}</Note>
      <View style={styles.answers}>{children && <ChipRow>{children}</ChipRow>}</View>
    </View>
  );
}

export const worthOf = (quantity: number, cost: number | null | undefined): number =>
  Math.round((quantity * (cost ?? 0)) / MICROS_PER_RUPIAH);

const styles = StyleSheet.create({
  // Low screens need the room for the keys.
  question: { marginTop: -6 },
  unseen: { opacity: 0 },
  answers: { minHeight: 44 },
});

/*
 * Works out what goes back to the guest after a sale and shows one of two panels. The change on
 * the tenders and the sale's `handBack` are added up: zero leads to a neutral panel with an
 * outcome in words, any other sum to a green one with the figure and its notes and coins. Parts
 * that go back by other ways are listed in both. `look` picks the styles from `LOOKS` and the size
 * of the figure from `FIGURES`, so the two tables need the same keys.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { fmtIDR } from '../kit/format/money';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { BigChangeNotes, SmallChangeNotes } from './ChangeNotes';
import { FittedAmount } from './FittedAmount';
import type { OutcomeProps } from './Outcome';
import { ReturnedParts } from './ReturnedParts';
import { changeOf, owedOf } from './tenders';

/** What the cashier hands over now, readable from two steps away. */
export function GiveBack(
  props: OutcomeProps & {
    look: keyof typeof LOOKS;
    /** For the figures. */
    room: number;
    /** Leaves room for what stands below it. */
    isLow?: boolean;
  },
) {
  const { due, sale, look, room } = props;
  const shape = LOOKS[look];
  const t = useT();
  const { tonesGreen, frameBg, textSub } = useThemeOnly();
  const { handBack = 0, returned = [] } = sale;
  // Both sums go back in one go, so they are shown as one: 5.000 of change and a `handBack` of
  // 20.000 read as 25.000.
  const change = changeOf(sale.tenders) + handBack;
  // Large and green is money to hand back, and nothing else: a sum in its place would be given away.
  if (change === 0) {
    // An amount still owed takes precedence over the outcome text, and in the line below over
    // `due`, which stands in when nothing is owed.
    const owed = owedOf(sale.tenders);
    const [only, ...others] = sale.tenders;
    // True also without tenders and with several of them, as no single method could be named then.
    // One QRIS tender names its method, while QRIS and cash together get the plain text about no
    // change.
    const isCash = !only || others.length > 0 || only.method === 'cash';
    const method = only ? props.labelOf(only.method, only.custom_method_name) : '';
    const outcome = isCash
      ? t('paysheet.success.noChange')
      : t(sale.isPart ? 'paysheet.success.partByTpl' : 'paysheet.success.byTpl', { method });
    return (
      <View style={[styles.give, shape.give, props.isLow && styles.low, { backgroundColor: frameBg }]}>
        <Text style={[styles.noChange, shape.noChange]}>{owed > 0 ? t('paysheet.debtUnpaid') : outcome}</Text>
        {returned.length > 0 ? (
          <ReturnedParts parts={returned} labelOf={props.labelOf} color={textSub} />
        ) : (
          <Text style={[styles.label, shape.label, { color: textSub }]}>{fmtIDR(owed || due)}</Text>
        )}
      </View>
    );
  }
  // The `card` look takes the small notes. `pane` counts as a phone for the big ones, because the
  // test is merely whether the look is `tablet`.
  return (
    <View style={[styles.give, shape.give, props.isLow && styles.low, { backgroundColor: tonesGreen.bg }]}>
      <Text style={[styles.label, shape.label, { color: tonesGreen.fg }]}>
        {t('paysheet.success.giveBack')}
      </Text>
      <View style={shape.change}>
        <FittedAmount
          amount={change}
          {...FIGURES[look]}
          room={room}
          color={tonesGreen.fg}
          symbolColor={tonesGreen.fg}
          symbolScale={0.38}
        />
      </View>
      {look === 'card' ? (
        <SmallChangeNotes change={change} color={tonesGreen.fg} />
      ) : (
        <BigChangeNotes change={change} isPhone={look !== 'tablet'} />
      )}
      {returned.length > 0 && (
        <View style={styles.returned}>
          <ReturnedParts parts={returned} labelOf={props.labelOf} color={tonesGreen.fg} />
        </View>
      )}
    </View>
  );
}

/**
 * `size` is an upper limit, while the line height stays, so the panel keeps its height whatever
 * the sum. For 25.000 the width is 5 × 0.69 + 0.3 + 1.6 × 0.38 = 4.358 parts; a room of 288 then
 * gives 66 instead of the 72 of `phone`.
 */
const FIGURES = {
  tablet: { size: 108, lineHeight: 120 },
  pane: { size: 92, lineHeight: 104 },
  phone: { size: 72, lineHeight: 84 },
  card: { size: 48, lineHeight: 54 },
};

/**
 * Shared by the looks and applied before them, with `low` after both: the later entry wins, so
 * `low` overrides the growth and vertical padding of any look.
 */
const styles = StyleSheet.create({
  // Not `flex`: on Android its basis of 0 outlasts the `auto` of the looks below.
  give: { flexGrow: 1, flexShrink: 1, flexBasis: 0, justifyContent: 'center', borderRadius: 22 },
  low: { flexGrow: 0, flexShrink: 0, flexBasis: 'auto', paddingVertical: 20 },
  label: { fontWeight: '600' },
  noChange: { fontWeight: '800' },
  returned: { marginTop: 20 },
});

const large = StyleSheet.create({
  give: { paddingHorizontal: 36 },
  label: { fontSize: 20, lineHeight: 24 },
  noChange: { marginBottom: 8, fontSize: 40, lineHeight: 48 },
  change: { marginTop: 8, marginBottom: 28, marginLeft: -4 },
});
/**
 * The spread replaces whole entries and doesn't merge them. `noChange` therefore repeats its
 * bottom margin, `change` loses the top margin of `large`, and `label` is taken over as it is.
 */
const narrow = {
  ...large,
  ...StyleSheet.create({
    give: { paddingHorizontal: 20 },
    noChange: { marginBottom: 8, fontSize: 32, lineHeight: 40 },
    // Three rows of notes and coins fit a tablet whose own buttons take their strip.
    change: { marginBottom: 12, marginLeft: -4 },
  }),
};
/**
 * Takes back the growth and the basis of 0 from the shared `give`, so that the card is as tall as
 * its content.
 */
const card = StyleSheet.create({
  give: { flexGrow: 0, flexBasis: 'auto', paddingVertical: 10, paddingHorizontal: 16, borderRadius: 16 },
  label: { fontSize: 14, lineHeight: 18 },
  noChange: { fontSize: 24, lineHeight: 30 },
  change: { marginLeft: -2 },
});
const LOOKS = { tablet: large, pane: narrow, phone: narrow, card };

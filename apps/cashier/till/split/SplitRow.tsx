/*
 * Shows one line of the bill as a checkbox with its amount and, in `units` mode, a button to cut
 * it and a stepper if more than one can be taken. It holds no pick of its own: `pickedOf` and
 * `mostOf` read the shared one, and a tap or a step goes out as an action through `onPick`.
 * Cutting is only asked for through `onCut`, as the chooser belongs to the parent.
 */
import { lineDiscountGross, lineGross } from '@meradin/domain/bill/billLine';
import { cutParts } from '@meradin/domain/money/cutParts';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { usePartNames } from '../../cart/partsOf';
import { useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { IconButton } from '../../kit/controls/IconButton';
import { fmtNum } from '../../kit/format/money';
import { fmtQty } from '../../kit/format/quantity';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { SplitLine } from './splitLines';
import { mostOf, type PickAction, pickedOf, type SplitPickState } from './splitPick';

/** Below this, the name of a dish has no room beside the number of its pieces. */
const ONE_ROW_FROM = 480;

/** A line of the bill, with what the guest who pays now takes of it. */
export function SplitRow(props: {
  source: SplitLine;
  first: boolean;
  pick: SplitPickState;
  onPick: (action: PickAction) => void;
  /**
   * Changes nothing in the pick; the parent opens or closes the chooser.
   */
  onCut: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { source, pick, onPick } = props;
  const { line, mode } = source;
  // Undefined while the units are whole, otherwise the number of guests who share one unit.
  const cut = pick.cuts[source.orderItemId];
  const picked = pickedOf(pick, source);
  // When at most one can be taken the checkbox says it all, and the stepper is left out.
  const isCounted = mode === 'units' && mostOf(pick, source) > 1;
  // The first case that fits wins: locked, then cut, then a quantity with its unit, then a count
  // above one. Only a single piece shows its modifiers, so 2 pieces read as `2 ×` the price of
  // one. Without modifiers the text is empty and its row is not rendered.
  const detail = () => {
    if (mode === 'locked') return t('split.page.locked');
    if (cut) {
      // The same first part of one unit price that the cut chooser shows, so the two name the same
      // sum.
      const each = cutParts(line.price, line.price, cut)[0]!.money;
      return t('split.page.cutAmongTpl', { n: cut, amount: fmtNum(each) });
    }
    if (line.qtyUnitLabel) return `${fmtQty(line.qty)} ${line.qtyUnitLabel}`;
    return line.qty > 1 ? `${fmtQty(line.qty)} × ${fmtNum(line.price)}` : (line.modifiers ?? []).join(', ');
  };
  const about = detail();
  const parts = usePartNames(line);
  const isNarrow = useWindowDimensions().width < ONE_ROW_FROM;
  // Held as one fragment because it goes either beside the name or below it. The stepper reports a
  // new count while the action wants a difference: from 2 to 5 sends a `delta` of 3, from 2 to 1
  // sends -1.
  const pieces = (
    <>
      {isCounted && (
        <CountStepper
          count={picked}
          max={mostOf(pick, source)}
          onChange={(count) => onPick({ type: 'step', line: source, delta: count - picked })}
        />
      )}
      {mode === 'units' && (
        <IconButton
          icon={I.Scissors}
          size={18}
          label={t('split.page.cutTpl', { item: line.name })}
          onPress={props.onCut}
          style={[styles.cut, cut !== undefined && { backgroundColor: theme.chip }]}
        />
      )}
    </>
  );
  // Only the stepper needs a row of its own; the scissors alone stay beside the name on a narrow
  // screen too.
  const isBelow = isNarrow && isCounted;
  // The amount at the end is that of the whole line after its own discount and does not follow the
  // pick: with 1 of 3 pieces taken it still shows all 3. It stands outside the checkbox, so a
  // locked line dims its texts but not its amount.
  return (
    <View style={!props.first && { borderTopWidth: 1, borderColor: theme.rowRule }}>
      <View style={styles.row}>
        <Press
          role="checkbox"
          checked={picked > 0}
          disabled={mode === 'locked'}
          onPress={() => onPick({ type: 'tap', line: source })}
          style={[styles.line, mode === 'locked' && styles.off]}
        >
          <View
            style={[
              styles.box,
              { borderColor: theme.chipBorder },
              picked > 0 && { backgroundColor: theme.chosen, borderColor: theme.chosen },
            ]}
          >
            {picked > 0 && <I.Check size={16} strokeWidth={2.6} color={theme.onChosen} />}
          </View>
          <View style={styles.texts}>
            <Text numberOfLines={2} style={styles.name}>
              {line.name}
            </Text>
            {about !== '' && (
              <MutedText numberOfLines={2} style={styles.detail}>
                {about}
              </MutedText>
            )}
            {parts !== '' && <MutedText style={styles.detail}>{parts}</MutedText>}
          </View>
        </Press>
        {!isBelow && pieces}
        <Text style={styles.amount}>{fmtNum(lineGross(line) - lineDiscountGross(line))}</Text>
      </View>
      {isBelow && <View style={styles.below}>{pieces}</View>}
    </View>
  );
}

/**
 * The margin of 38 in `below` is the box of 26 and the gap of 12, so the pieces start under the
 * name.
 */
const styles = StyleSheet.create({
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 4 },
  line: {
    flex: 1,
    alignSelf: 'stretch',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 8,
  },
  below: { flexDirection: 'row', alignItems: 'center', gap: 4, marginLeft: 38, paddingBottom: 8 },
  off: { opacity: 0.5 },
  box: {
    width: 26,
    height: 26,
    borderRadius: 9,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  detail: { fontSize: 12.5, lineHeight: 16, fontWeight: '500' },
  cut: { borderRadius: 12 },
  amount: {
    minWidth: 60,
    fontSize: 15,
    lineHeight: 19,
    fontWeight: '700',
    fontVariant: ['tabular-nums'],
    textAlign: 'right',
  },
});

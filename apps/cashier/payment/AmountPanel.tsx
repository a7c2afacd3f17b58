/*
 * Lets an amount be entered by tapping a suggested one or by keying digits, and hands each change
 * on through payment.onKey. The digits themselves live in payment.typed; local state holds just
 * the ready-made flag and a measured height. Three blocks are built first, choices, figures and
 * pad, and then placed in one of three layouts: around a scrolling area, stacked, or side by side.
 * Removing a part goes through the same onKey as the digits, while the pad's enter goes to
 * payment.pay.
 */
import { type ReactNode, useState } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { SelectChip } from '../kit/controls/SelectChip';
import { fmtNum } from '../kit/format/money';
import { AmountPad } from '../kit/pad/AmountPad';
import { applyMoneyKey } from '../kit/pad/applyMoneyKey';
import { PadScrollView } from '../kit/pad/PadScrollView';
import { useIsPadTight } from '../kit/pad/padRoom';
import { AmountFigures } from './AmountFigures';
import { computeCashQuickTender } from './cashQuickTender';
import { MethodChips, type MethodChoice } from './MethodChips';
import { SplitParts } from './SplitParts';
import type { Payment } from './usePayment';
import type { SheetSize } from './useSheetSize';

const MANY_DIGITS = 1_000_000;

/** Cash, or one of several payments: an amount that is tapped or typed. */
export function AmountPanel(
  props: {
    payment: Payment;
    size: SheetSize;
    /** On an upright phone: what scrolls where there is too little room, so that the amount and all keys stay in sight. */
    scrolling?: ((choices: ReactNode) => ReactNode) | undefined;
  } & MethodChoice,
) {
  const { payment, size, methods } = props;
  const t = useT();
  const { open, typed, isCash, isSplit, isFixed, onKey } = payment;
  // Takes the whole string of digits as it should now stand, not the one key pressed, so callers
  // work out the new string first.
  const type = (digits: string) => onKey({ kind: 'digits', digits });
  // A digit after a ready-made amount begins a new one.
  const [isReadyMade, setReadyMade] = useState(false);
  // Height of the shared area, 0 until the first layout; it tells PadScrollView how much room it
  // sits within.
  const [shared, setShared] = useState(0);
  // The flag has to go with the digits: without it the next key would be applied as if the amount
  // had been typed by hand.
  const choose = (amount: number) => {
    setReadyMade(true);
    type(String(amount));
  };
  // With nothing open there is no chip for the whole amount. slice(0) keeps every suggestion and
  // slice(-2) the last two, so cash with 1,200,000 open on an upright phone gets at most three
  // chips: the exact amount and two suggestions. Other methods get the first chip alone.
  const amounts = [
    ...(open > 0 ? [{ amount: open, label: t(isCash ? 'paysheet.exact' : 'paysheet.allOfIt') }] : []),
    ...(isCash ? computeCashQuickTender(open) : [])
      // Side by side, three of so many digits would all be cut. In large notes people round up the most.
      .slice(size.isPhone && !size.isSideways && open >= MANY_DIGITS ? -2 : 0)
      .map((amount) => ({ amount, label: fmtNum(amount) })),
  ];
  // One chip needs no row of its own where the keys need the room.
  const isBesideParts = size.isLow && !isCash && payment.parts.length > 0;
  // A chip is selected by comparing strings, so keying the same digits by hand selects it too.
  // Labels serve as keys and must differ. Beside the parts, a chip drops the flex style that would
  // stretch it across a row.
  const chips = amounts.map(({ amount, label }) => (
    <SelectChip
      key={label}
      label={label}
      selected={typed === String(amount)}
      onPress={() => choose(amount)}
      disabled={isFixed}
      height={size.isPhone ? 44 : 52}
      style={!isBesideParts && [styles.amount, size.isSideways && styles.half]}
    />
  ));
  const hasChoice = methods.length > 1;
  // The ways to choose from take the place of the hint.
  const hasParts = isSplit && (payment.parts.length > 0 || !hasChoice);

  const choices = (
    <>
      {hasParts && (
        <SplitParts
          parts={payment.parts}
          labelOf={payment.labelOf}
          onRemove={(part) => onKey({ kind: 'removePart', part })}
          disabled={isFixed}
        >
          {isBesideParts && chips}
        </SplitParts>
      )}
      {hasChoice && (
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          style={styles.methods}
          contentContainerStyle={styles.top}
        >
          <MethodChips {...props} onSheet />
        </ScrollView>
      )}
    </>
  );
  const figures = (
    <>
      <AmountFigures payment={payment} size={size} />
      <QuickRow
        style={[
          styles.quick,
          size.isPhone && styles.closer,
          size.isTight && styles.tight,
          size.isSideways && styles.twoRows,
        ]}
      >
        {!isBesideParts && chips}
      </QuickRow>
    </>
  );
  const pad = (
    <AmountPad
      keyHeight={78}
      disabled={isFixed}
      onEnter={payment.pay}
      onKey={(key) => {
        // isReadyMade is the value of this render, so clearing it on the next line can't affect
        // this call.
        type(applyMoneyKey(typed, key, isReadyMade));
        setReadyMade(false);
      }}
      restore={() => {
        // Puts back the digits and the flag together, as they were in the render that made this
        // function. With the digits alone, a restored ready-made amount could be extended by the
        // next digit instead of replaced.
        type(typed);
        setReadyMade(isReadyMade);
      }}
    />
  );
  // Just the choices go to the caller's scroller. Figures and pad stay outside it, in a scroll
  // view that may shrink but not grow.
  if (props.scrolling) {
    return (
      <View
        style={styles.shared}
        onLayout={({ nativeEvent }) => setShared(Math.round(nativeEvent.layout.height))}
      >
        {props.scrolling(<View>{choices}</View>)}
        <PadScrollView within={shared} style={styles.padPart} contentContainerStyle={styles.belowScrolling}>
          {figures}
          {pad}
        </PadScrollView>
      </View>
    );
  }
  if (!size.isSideways) {
    return (
      <View>
        {choices}
        {figures}
        {pad}
      </View>
    );
  }
  return (
    <View style={styles.sideways}>
      <View style={{ width: size.figuresWidth }}>
        {choices}
        {figures}
      </View>
      <View style={styles.pad}>{pad}</View>
    </View>
  );
}

/** What can be typed as well makes room for the keys. */
const QuickRow = (props: { style: StyleProp<ViewStyle>; children: ReactNode }) =>
  useIsPadTight() ? <View style={styles.tight} /> : <View {...props} />;

/**
 * Later entries in a style array win, so twoRows replaces the bottom margin of quick with 0. With
 * half, each chip starts at 40% of the row: two fit, a third would need 120% and wraps.
 */
const styles = StyleSheet.create({
  methods: { height: 56, flexGrow: 0, flexShrink: 0 },
  top: { alignItems: 'flex-start' },
  quick: { flexDirection: 'row', gap: 8, marginTop: 12, marginBottom: 16 },
  twoRows: { flexWrap: 'wrap', marginBottom: 0 },
  half: { flexBasis: '40%' },
  tight: { marginTop: 6, marginBottom: 6 },
  closer: { marginTop: 10, marginBottom: 10 },
  sideways: { flexDirection: 'row', gap: 16 },
  pad: { flex: 1 },
  shared: { flex: 1, minHeight: 0 },
  padPart: { flexGrow: 0, flexShrink: 1 },
  belowScrolling: { paddingHorizontal: 16 },
  amount: { flexGrow: 1, flexShrink: 1, flexBasis: 0, paddingHorizontal: 4 },
});

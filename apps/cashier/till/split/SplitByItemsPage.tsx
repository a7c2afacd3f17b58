/*
 * Lets the guest who pays now pick lines of the bill, or parts of them, and prices the pick as it
 * changes. The bill and the cart give the lines, one reducer holds what is picked, and
 * `pageFigures` turns both into the figures from which `splitMainAction` derives the button. The
 * rows and the cut chooser send their actions to that reducer. The pick starts empty and is not
 * cleared here after a payment, so the owner has to mount the page anew for the next guest.
 */
import { useMemo, useReducer, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { ActiveTab } from '../../api/bills/tabsView';
import type { Cart } from '../../cart/cart';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SubText } from '../../kit/text/Text';
import { CutChooser } from './CutChooser';
import { priceGuest } from './guestCart';
import { PaymentPanel, PhoneBreakdown } from './PaymentPanel';
import { SplitRow } from './SplitRow';
import { splitSourcesOf } from './splitLines';
import { pageFigures, splitMainAction } from './splitMainAction';
import { EMPTY_PICK, pickReducer, splitLinesOf } from './splitPick';

interface ItemSplitProps {
  bill: ActiveTab;
  cart: Cart;
  due: number;
  payNo: number;
  /**
   * Bears on the main button alone; the lines can be picked either way.
   */
  isPlaying: boolean;
  isPhone: boolean;
  onPay: (lines: ReturnType<typeof splitLinesOf>) => void;
  onPayRest: () => void;
}

/** Nobody has half a membership, or half of ten sessions. */
const SOLD_WHOLE = ['paket', 'member'];

/** Each guest pays for what they had. */
export function SplitByItemsPage(props: ItemSplitProps) {
  const { bill, cart, due, payNo, isPhone } = props;
  const t = useT();
  const [pick, change] = useReducer(pickReducer, EMPTY_PICK);
  // The order item whose cut chooser is open, or undefined. As there is one id for the whole page,
  // the scissors on another line move the chooser there, and on the same line they close it.
  const [cutting, setCutting] = useState<string>();
  const locale = useLocale();
  const { knownItemsById } = useCatalog();
  // Kept until the bill, the order or the catalogue changes. `figures` depends on the identity of
  // this list, so a fresh one on each render would price the guest each time.
  const lines = useMemo(() => {
    const soldWhole = bill.lines
      .map(({ item_id }) => item_id)
      .filter((id) => {
        // An item the catalogue does not know has no kind here, and so does not join those sold
        // whole.
        return SOLD_WHOLE.includes(knownItemsById.get(id)?.kind ?? '');
      });
    return splitSourcesOf(bill, cart.order, new Set(soldWhole));
  }, [bill, cart.order, knownItemsById]);
  // Pricing is passed as a function, so it is up to `pageFigures` when to run it.
  const figures = useMemo(
    () => pageFigures(lines, pick, () => priceGuest(cart, bill, splitLinesOf(pick, lines), locale)),
    [lines, pick, cart, bill, locale],
  );
  const main = splitMainAction(figures, { due, paidCount: payNo - 1, isPlaying: props.isPlaying });
  const { payment } = figures;

  // `rest` goes before the pick: the remainder is then settled as a whole and no lines are sent.
  // Otherwise `onPay` gets the same `splitLinesOf(pick, lines)` that was priced above, so what is
  // paid is what was shown. With neither, a press does nothing.
  const pay = () => {
    if (main.rest) props.onPayRest();
    else if (payment) props.onPay(splitLinesOf(pick, lines));
  };

  // The button in the head turns on `payment`: with one it clears the pick, without one it picks
  // all that is left.
  return (
    <View style={[styles.page, isPhone && styles.phone]}>
      <View style={[styles.items, isPhone && styles.inSight]}>
        <View style={styles.head}>
          <SubText style={styles.ask}>{t('split.page.askTpl', { n: payNo })}</SubText>
          <GhostButton
            onPress={() => change(payment ? { type: 'clear' } : { type: 'pickAllLeft', lines })}
            style={styles.all}
          >
            {t(payment ? 'split.page.clear' : 'split.page.all')}
          </GhostButton>
        </View>
        <ScrollView style={styles.list}>
          {lines.map((line, at) => (
            <View key={line.line.id}>
              <SplitRow
                source={line}
                first={at === 0}
                pick={pick}
                onPick={change}
                onCut={() => setCutting((now) => (now === line.orderItemId ? undefined : line.orderItemId))}
              />
              {cutting === line.orderItemId && line.mode === 'units' && (
                <CutChooser
                  line={line}
                  cut={pick.cuts[line.orderItemId]}
                  isPhone={isPhone}
                  onPick={change}
                  onClose={() => setCutting(undefined)}
                />
              )}
            </View>
          ))}
        </ScrollView>
      </View>
      <View style={[styles.side, isPhone && styles.foot]}>
        {!isPhone && <PaymentPanel payNo={payNo} payment={payment} />}
        {isPhone && payment && <PhoneBreakdown payNo={payNo} payment={payment} />}
        <PrimaryCta label={t(main.key)} amount={main.amount} disabled={!main.enabled} onPress={pay} />
      </View>
    </View>
  );
}

/**
 * `phone` and `foot` come later in their style arrays, so on a phone they override the row
 * direction and the width of 320.
 */
const styles = StyleSheet.create({
  page: { flex: 1, minHeight: 0, flexDirection: 'row', gap: 24 },
  phone: { flexDirection: 'column', gap: 12 },
  items: { flex: 1, minHeight: 0 },
  // What this guest pays for gives way, once it is opened.
  inSight: { minHeight: 160 },
  head: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 12 },
  ask: { flex: 1, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  all: { minHeight: 40 },
  list: { flex: 1 },
  side: { width: 320, gap: 12 },
  foot: { width: '100%', flexShrink: 1 },
});

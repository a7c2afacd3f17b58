/*
 * Sells by camera: a code that is read goes to `useRing`, and the outcome is turned into what the
 * scan sheet can show. Whether the camera is on lives in a store of this module, so the button
 * that starts it and the sheet need no common parent. The sheet shows the line added last, lets
 * one be taken off it, and carries a foot with the number of items, the amount due and the way on
 * to paying or to the order. Leaving through the foot switches the camera off first.
 */
import { cartItemCount } from '@meradin/domain/bill/billLine';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getCart, useCart } from '../../cart/cartStore';
import { useLastAdded } from '../../cart/lastAdded';
import { useEditorText } from '../../catalog/editor/useEditorText';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { AmountText } from '../../kit/pad/AmountText';
import { CameraScanSheet, type ScanOutcome } from '../../kit/scan/CameraScanSheet';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { createStore, useStore } from '../../platform/createStore';
import { useVisit } from '../../preorder/visit/visitOf';
import { useCan } from '../../session/permissions/useCan';
import { useIsIntake } from '../../titipan/intake/intakeMode';
import { useTillActions } from '../order/actions';
import { useCountLine } from '../order/useCountLine';
import { useLeftToPay } from '../order/useLeftToPay';
import { useOpenSheet } from '../sheets';
import { ScanMissBand } from './ScanMissBand';
import { useRing } from './useRing';

/** It stays on from piece to piece, also while something is chosen in between. */
const isOn = createStore(false);
const leave = () => isOn.set(false);

/**
 * Only sets the store, so a `CameraSell` has to be drawn somewhere for the sheet to appear.
 */
export function CameraButton() {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <Press
      label={t('scan.title')}
      onPress={() => isOn.set(true)}
      style={[styles.button, { backgroundColor: theme.brand }]}
    >
      <I.Scan size={22} color={theme.onBrand} />
    </Press>
  );
}

/** Sells what is held before the camera. */
export function CameraSell({ onShowCart }: { onShowCart: () => void }) {
  const ring = useRing();
  const countLine = useCountLine();
  const open = useStore(isOn);
  // Another open sheet hides the camera without touching `isOn`, so the camera comes back by
  // itself when that sheet closes.
  const isChoosing = useOpenSheet() !== null;
  const [last, setLast] = useState<string | null>(null);
  const { lineId } = useLastAdded();
  // Undefined if nothing was added yet or the line has left the order since; the sheet then gets
  // no line to show.
  const line = useCart(({ order }) => order.find(({ id }) => id === lineId));

  // `opened` and `asked` go through as they are. A miss becomes a warning without text, and a sale
  // is keyed by its item id, the same key that `shownLine` and `lineOf` use, so the sheet can
  // match the two.
  const onCode = (code: string): ScanOutcome => {
    // Kept before the code is rung up, so it is also the held code when nothing was sold.
    setLast(code);
    const rung = ring(code);
    if (rung.kind === 'opened' || rung.kind === 'asked') return rung;
    // The band says why, and leads on.
    return rung.kind === 'missed'
      ? { kind: 'warn', message: '' }
      : { kind: 'counted', key: rung.itemId, name: rung.name };
  };
  return (
    <CameraScanSheet
      open={open && !isChoosing}
      onClose={leave}
      onCode={onCode}
      heldCode={last}
      shownLine={line ? { key: line.itemId ?? '', name: line.name } : null}
      lineOf={(itemId) =>
        line?.itemId === itemId ? { qty: line.qty, qtyText: `${line.qty}`, sub: formatIDR(line.price) } : null
      }
      onMinusOne={() => {
        // Looks the line up at the moment of the press, so the count starts from what the cart
        // holds now and not from the last draw: 3 becomes 2. If the line has gone meanwhile,
        // nothing happens.
        const now = getCart().order.find(({ id }) => id === lineId);
        if (now) countLine(now, now.qty - 1);
      }}
      footer={<Foot onShowCart={onShowCart} />}
    />
  );
}

/**
 * Leads to paying only where money is due and no intake is going on; otherwise its button shows
 * the order. A cashier who may not take payments gets no button in the first case, but can still
 * press the item count to reach the order. With no items the button is disabled.
 */
function Foot({ onShowCart }: { onShowCart: () => void }) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const insets = useSafeAreaInsets();
  const { pay } = useTillActions();
  const mayPay = useCan('sales.payment.take');
  const count = useCart(({ order }) => cartItemCount(order));
  const paidNow = useVisit()?.figures.paidNow;
  // This is zero or less when nothing is left to pay, which rules out the pay button below.
  // `useIsIntake` stands first in that condition because it is a hook and has to run on each draw,
  // whatever is due.
  const due = useLeftToPay(paidNow);
  // Whoever leaves something is asked for more than money, and the order knows what goes back to a guest.
  const isPlain = !useIsIntake() && due > 0;
  // The camera goes off before the next step: with `isOn` still true its sheet would stay up, or
  // return as soon as no other sheet is open.
  const then = (go: () => void) => () => {
    leave();
    go();
  };
  return (
    <View style={[styles.foot, { backgroundColor: theme.surface, paddingBottom: insets.bottom + 16 }]}>
      <ScanMissBand narrow />
      <View style={styles.sum}>
        <Press onPress={then(onShowCart)} style={styles.count}>
          <Text style={styles.countText}>{t('order.itemCountTpl', { n: count })}</Text>
          <I.Chevron size={18} color={theme.textSub} />
        </Press>
        <AmountText size={32}>{fmtIDR(due)}</AmountText>
      </View>
      {isPlain ? (
        mayPay && <PrimaryCta label={t('till.pay')} amount={due} disabled={count === 0} onPress={then(pay)} />
      ) : (
        <PrimaryCta label={t('order.show')} disabled={count === 0} onPress={then(onShowCart)} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  button: { width: 44, height: 44, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  foot: {
    gap: 12,
    paddingTop: 16,
    paddingHorizontal: 16,
    borderTopLeftRadius: 22,
    borderTopRightRadius: 22,
  },
  sum: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  count: { height: 44, flexDirection: 'row', alignItems: 'center', gap: 6 },
  countText: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
});

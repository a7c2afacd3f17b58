/*
 * Shows the button that starts a split, unless the user may not take payments or the order belongs
 * to a platform. A press calls the same `split` action in every case; new items, the kitchen
 * output and the width change only its wording.
 */
import { memo } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';
import { newCountOf } from '../../cart/cart';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { orderPaneWidthFor } from '../../kit/phone/gridLayout';
import { SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { useTillActions } from '../order/actions';
import { useKitchenOutput } from '../order/kitchenOutput';

/**
 * Compared with the width of the order pane, not of the screen: 480 is enough, 479 is not.
 */
const ROOM_FOR_BOTH = 480;

/** Lets the guests of an order pay separately. */
export const SplitButton = memo(function SplitButton() {
  const t = useT();
  const theme = useThemeOnly();
  const { split } = useTillActions();
  // Its guest has paid all of it in the app.
  const isPaidByApp = useCart((cart) => cart.platform !== null);
  const { width } = useWindowDimensions();
  const { isConnected } = useKitchenOutput();
  // One of three conditions for the wording that speaks of sending; if one fails, the plain
  // wording is used.
  const hasNew = useCart((cart) => newCountOf(cart) > 0);
  // `useCan` is a hook and has to stand first. Behind `isPaidByApp ||` it would be skipped on some
  // renders, which breaks the order of hooks.
  if (!useCan('sales.payment.take') || isPaidByApp) return null;
  // In a narrower order the offer beside it would be cut.
  const isSent = hasNew && isConnected && orderPaneWidthFor(width) >= ROOM_FOR_BOTH;
  return (
    <Press
      testID="order-split"
      label={t(isSent ? 'split.send' : 'split.title')}
      onPress={split}
      style={[styles.chip, { backgroundColor: theme.chip }]}
    >
      <I.Users size={18} color={theme.textSub} />
      <SubText style={styles.label}>{t(isSent ? 'split.send' : 'split.open')}</SubText>
    </Press>
  );
});

const styles = StyleSheet.create({
  chip: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});

/*
 * Shows the time left as a coloured pill. The seconds are worked out once from the order and the
 * caller's `now`, and both colour and text follow from them, so the two can't disagree. It has no
 * timer: it moves on only when the caller passes a later `now`.
 */
import type { MarketplaceOrder } from '@meradin/wire/marketplace/marketplaceOrders';
import { StyleSheet } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { PillFrame } from '../kit/settings/PillFrame';
import { Text } from '../kit/text/Text';
import type { CashierTheme } from '../kit/theme/cashierTheme';
import { useThemeOnly } from '../kit/theme/useTheme';
import { countdownText, secondsLeft, type Urgency, urgencyOf } from './deadlines';

/**
 * Late turns the rose tone round, with its text colour as the fill, to stand out from red, which
 * uses the tone as it is.
 */
const toneOf = (theme: CashierTheme, urgency: Urgency): { bg: string; fg: string } =>
  ({
    late: { bg: theme.tonesRose.fg, fg: theme.onTone },
    red: theme.tonesRose,
    amber: theme.tonesGold,
    preorder: theme.tonesViolet,
    grey: theme.tonesSteel,
  })[urgency];

/** How long there is until the courier must have the parcel. */
export function CountdownPill({ order, now }: { order: MarketplaceOrder; now: number }) {
  const t = useT();
  const left = secondsLeft(order, now);
  const { bg, fg } = toneOf(useThemeOnly(), urgencyOf(left, order.preorder));
  return (
    <PillFrame fill={bg} height={28}>
      <I.Clock size={14} color={fg} strokeWidth={2.1} />
      <Text style={[styles.text, { color: fg }]}>{countdownText(left, t)}</Text>
    </PillFrame>
  );
}

/**
 * Digits of equal width keep the text from shifting as the countdown changes.
 */
const styles = StyleSheet.create({
  text: { fontSize: 13, lineHeight: 18, fontWeight: '700', fontVariant: ['tabular-nums'] },
});

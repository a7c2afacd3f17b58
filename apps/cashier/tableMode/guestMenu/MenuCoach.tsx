import { useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { GUEST_TABLET_COACH_KEY } from '../../api/storage/keys';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { useAnyAppModalOpen } from '../../kit/modal/appModalStack';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useFirstSaleGuide } from '../../onboarding/firstSale/guideMark';
import { createStore, useStore } from '../../platform/createStore';
import { readLastActivityMs } from '../../session/lastActivity';
import { useCurrentView } from '../../shell/currentView';
import { markSeen, wasSeen } from '../../shell/seenMarks';
import type { Anchor } from '../../shell/tablet/ProfileButton';
import { isFood } from '../../siteRequests/replies';
import { useSiteRequests } from '../../siteRequests/siteRequestStore';
import { coachPlace } from './coachPlace';
import { useGuestMenu } from './guestMenu';

/** Where the menu button stands, while it does. */
export const menuChipAnchor = createStore<Anchor | null>(null, 'device');

/** Null until somebody asked the device. */
const isTold = createStore<boolean | null>(null, 'device');

/** Whoever has pressed the button knows it. */
export function dismissMenuCoach(): void {
  if (isTold.get() !== true) markSeen(GUEST_TABLET_COACH_KEY);
  isTold.set(true);
}

const REST_MS = 15_000;

/**
 * Nobody touches the till, no order and no sheet lies before it, no guest waits for a word, and nobody reads how to sell
 * something: a tip is in nobody's way.
 */
function useIsResting(): boolean {
  const isEmpty = useCart(({ order }) => order.length === 0);
  const isFirstSale = useFirstSaleGuide(useTillOutlet()?.id);
  const isCovered = useAnyAppModalOpen();
  const isAsked = useSiteRequests().open.some(isFood);
  const [isStill, setIsStill] = useState(false);
  useEffect(() => {
    const look = () => setIsStill(Date.now() - (readLastActivityMs() ?? 0) >= REST_MS);
    const watch = setInterval(look, 1_000);
    return () => clearInterval(watch);
  }, []);
  return isEmpty && isStill && !isCovered && !isAsked && !isFirstSale;
}

/**
 * Tells once on a device what the button in the top bar is for. All taps but that on its own button reach the till: on
 * phones it lies over the choice of the table. Only there: whoever reads
 * the day's figures doesn't touch the screen either.
 */
export function MenuCoach() {
  const anchor = useStore(menuChipAnchor);
  const isTill = useCurrentView() === 'kasir';
  const told = useStore(isTold) ?? wasSeen(GUEST_TABLET_COACH_KEY);
  return told || !anchor || !isTill ? null : <Tip anchor={anchor} />;
}

function Tip({ anchor }: { anchor: Anchor }) {
  const t = useT();
  const theme = useThemeOnly();
  const window = useWindowDimensions();
  const { onModeMeja } = useGuestMenu();
  const vertical = useTillOutlet()?.vertical;
  if (!useIsResting()) return null;
  const { top, left, width, tip } = coachPlace(anchor, window);
  const ink = theme.dark ? theme.modalSurface : theme.text;
  const letters = theme.dark ? theme.text : theme.surface;
  return (
    <View pointerEvents="box-none" style={[StyleSheet.absoluteFill, styles.layer]}>
      <View
        role="alert"
        pointerEvents="box-none"
        style={[styles.bubble, { top, left, width, backgroundColor: ink }]}
      >
        <View pointerEvents="none" style={[styles.tip, { left: tip, backgroundColor: ink }]} />
        <View pointerEvents="none">
          <Text style={[styles.text, { color: letters }]}>
            {t(shopKey(vertical, onModeMeja ? 'guest.coach.meja' : 'guest.coach.book'))}
          </Text>
        </View>
        <Press label={t('guest.coach.ok')} onPress={dismissMenuCoach} style={styles.ok}>
          <Text style={[styles.strong, { color: letters }]}>{t('guest.coach.ok')}</Text>
        </Press>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: { zIndex: 50 },
  bubble: { position: 'absolute', borderRadius: 16, paddingTop: 14, paddingLeft: 18, paddingRight: 8 },
  tip: { position: 'absolute', top: -6, width: 14, height: 14, transform: [{ rotate: '45deg' }] },
  text: { fontSize: 15, lineHeight: 21, paddingRight: 10 },
  ok: { alignSelf: 'flex-end', height: 44, paddingHorizontal: 12, justifyContent: 'center' },
  strong: { fontSize: 15, fontWeight: '700' },
});

import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Notice } from '../kit/notice/Notice';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { noticeMargins, SP } from '../kit/theme/spacing';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useCan } from '../session/permissions/useCan';
import { useCurrentView } from '../shell/currentView';
import { useMinuteNow } from '../sync/useMinuteNow';
import { isBooking, isFood } from './replies';
import { expiryMs, hasLapsed, siteFoodReadyMs, URGENT_MS } from './requestOrder';
import { isBannerShown, openSiteRequestsSheet } from './sheet';
import { useSiteRequests } from './siteRequestStore';

const OWN_MARGINS = { marginLeft: SP.md, marginRight: SP.md, marginTop: SP.sm };
/** Elsewhere nobody takes orders, and the bell counts them. */
const TAKES_ORDERS = new Set(['kasir', 'meja', 'pesanan-aktif', 'jadwal']);
const TICK_MS = 10_000;
/** Everybody is a little late. */
const LATE_MS = 15 * 60_000;

/**
 * One line above the views while guests of the outlet's page wait for an answer, haven't come for their order, or can't
 * order since somebody has stopped the page.
 * Only for those who may answer: a cook has the order once somebody has accepted it.
 */
export function SiteRequestsBanner({ inset }: { inset?: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const mayAnswer = useCan('sales.order.create');
  const takesOrders = TAKES_ORDERS.has(useCurrentView());
  const { open, waiting, isPaused } = useSiteRequests();
  const now = useMinuteNow(open.length + waiting.length > 0, TICK_MS);
  const asking = open.filter((request) => !hasLapsed(request, now));
  const food = asking.filter(isFood);
  const bookings = asking.filter(isBooking).length;
  const tables = asking.length - food.length - bookings;
  const missing = waiting.filter((request) => siteFoodReadyMs(request) + LATE_MS <= now);
  const hasNews = asking.length > 0 || missing.length > 0 || isPaused;
  if (!mayAnswer || !takesOrders || !hasNews) return null;

  const left = Math.min(...asking.map(expiryMs)) - now;
  const { bg, fg } = left < URGENT_MS ? theme.tonesRose : theme.tonesGold;
  const texts = [
    food.length > 0 && t('siteRequests.bannerTpl', { n: food.length }),
    Number.isFinite(left) && t('siteRequests.bannerLeftTpl', { n: Math.max(1, Math.floor(left / 60_000)) }),
    bookings > 0 && t('siteRequests.bannerBookingsTpl', { n: bookings }),
    tables > 0 && t('siteRequests.bannerTablesTpl', { n: tables }),
    missing.length > 0 && t('siteRequests.bannerMissingTpl', { n: missing.length }),
    isPaused && t('siteRequests.bannerPaused'),
  ].filter((text) => text !== false);
  return (
    <Notice>
      <SaysSo />
      <Press
        onPress={openSiteRequestsSheet}
        testID="site-requests-banner"
        style={[styles.banner, { backgroundColor: bg }, noticeMargins(inset, OWN_MARGINS)]}
      >
        <I.Globe size={20} color={fg} />
        <View style={styles.texts}>
          {/* One by one, since Chinese would break within a word. */}
          {texts.map((text, at) => (
            <Text key={text} style={[styles.text, { color: fg }]}>
              {at < texts.length - 1 ? `${text} · ` : text}
            </Text>
          ))}
        </View>
        <I.Chevron size={18} color={fg} />
      </Press>
    </Notice>
  );
}

/** Nobody has to be told a second time beside it. */
function SaysSo() {
  useEffect(() => {
    isBannerShown.set(true);
    return () => isBannerShown.set(false);
  }, []);
  return null;
}

const styles = StyleSheet.create({
  banner: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    borderRadius: 14,
    paddingVertical: 5,
    paddingHorizontal: 12,
  },
  texts: { flex: 1, flexDirection: 'row', flexWrap: 'wrap' },
  text: { fontSize: 14, lineHeight: 19, fontWeight: '700' },
});

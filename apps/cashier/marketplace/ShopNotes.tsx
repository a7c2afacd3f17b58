/*
 * Turns the state of an outlet's shops into golden warnings: no shop at all, shops that receive
 * nothing, and shops with a mass_zero entry. ShopNotes picks the cases, MassZero words the last
 * one, and Warning draws them all and decides whether the back office button belongs there. The
 * brief form cuts warnings about existing shops down to their titles, while the one for an outlet
 * without shops is given in full. When none of the cases holds, nothing is drawn.
 */
import type { MarketplaceShop } from '@meradin/wire/marketplace/marketplaceOrders';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { dayTime } from '../kit/format/days';
import { I } from '../kit/icons/I';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useCan } from '../session/permissions/useCan';
import { openBackOffice } from '../shell/makerPages';
import { usePlatformName } from './platforms';

const MOST_LISTINGS = 5;

/** What is wrong with the outlet's shops themselves, above their orders. Only the owner can mend it. */
export function ShopNotes({ shops, isBrief }: { shops: readonly MarketplaceShop[]; isBrief: boolean }) {
  const t = useT();
  const nameOf = usePlatformName();
  // These shops share one warning with their names joined by commas, whereas each shop with a
  // mass_zero entry gets its own, since its figures differ. One shop can appear in both.
  const silent = shops.filter(({ is_receiving }) => !is_receiving);
  const where = ({ shop_name, platform }: MarketplaceShop) =>
    t('mkord.till.shopLine', { shop: shop_name, platform: nameOf(platform) });
  return (
    <>
      {shops.length === 0 && (
        <Warning title={t('mkord.till.noShopTitle')} lines={[t('mkord.till.noShopBody')]} />
      )}
      {silent.length > 0 && (
        <Warning
          isBrief={isBrief}
          title={t('mkord.till.notReceivingTitle', { shops: silent.map(where).join(', ') })}
          lines={[t('mkord.till.notReceivingBody')]}
        />
      )}
      {shops.map(
        (shop) =>
          shop.mass_zero && <MassZero key={shop.id} shop={shop} held={shop.mass_zero} isBrief={isBrief} />,
      )}
    </>
  );
}

/** The till's stock would have closed much of a shop at once. */
function MassZero(props: {
  shop: MarketplaceShop;
  /**
   * Passed apart from the shop because the field may be absent there. The caller has checked it,
   * so the code below can read it without asking again.
   */
  held: NonNullable<MarketplaceShop['mass_zero']>;
  isBrief: boolean;
}) {
  const t = useT();
  const locale = useLocale();
  const { shop, held } = props;
  // Counts what the cap leaves unnamed. With 8 items five are named and 3 are left over; with five
  // or fewer the result is 0 or negative, and no such remark is added.
  const more = held.items.length - MOST_LISTINGS;
  // The second line joins the items into one text, and an item with an empty name goes by the
  // title of its listing.
  return (
    <Warning
      isBrief={props.isBrief}
      title={t('mkord.mz.title', {
        shop: shop.shop_name,
        n: held.listings_to_zero,
        linked: held.listings_linked,
      })}
      lines={[
        t('mkord.mz.why', { pct: held.threshold_pct, at: dayTime(held.since, locale) }),
        [
          ...held.items
            .slice(0, MOST_LISTINGS)
            .map(({ name, title, from }) => t('mkord.mz.item', { name: name || title, from })),
          more > 0 && t('mkord.mz.more', { n: more }),
        ]
          .filter(Boolean)
          .join(' · '),
      ]}
    />
  );
}

/**
 * Lines are keyed by their own text, so one warning must not hold two equal lines. Without isBrief
 * it is shown in full.
 */
function Warning(props: { title: string; lines: readonly string[]; isBrief?: boolean }) {
  const t = useT();
  const { bg, fg } = useThemeOnly().tonesGold;
  // Decides on the button alone: whoever lacks this permission still reads the warning. The button
  // also needs openBackOffice to be defined and the full form.
  const isForThem = useCan('backoffice.access');
  const lines = props.isBrief ? [] : props.lines;
  return (
    <View role="status" style={[styles.note, { backgroundColor: bg }]}>
      <I.AlertTri size={20} color={fg} />
      <View style={styles.texts}>
        <Text style={[styles.title, { color: fg }]}>{props.title}</Text>
        {lines.map((line) => (
          <Text key={line} style={[styles.line, { color: fg }]}>
            {line}
          </Text>
        ))}
        {openBackOffice && isForThem && !props.isBrief && (
          <GhostButton icon={I.Globe} onPress={openBackOffice}>
            {t('mkord.till.openAdmin')}
          </GhostButton>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  note: {
    flexDirection: 'row',
    gap: 12,
    paddingVertical: 12,
    paddingHorizontal: 16,
    borderRadius: 16,
    marginBottom: 10,
  },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  line: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
});

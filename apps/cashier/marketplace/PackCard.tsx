/*
 * Shows a parcel by filling the slots of OrderCard: countdown and badges before the number, one
 * red row for each short variant as notes, and the ship-by time, city, amount and order number as
 * facts. The caller passes the current time, so the countdown and the ship-by text are reckoned
 * from the same moment. Nothing is fetched or kept here.
 */
import type { MarketplaceOrder, StockShort } from '@meradin/wire/marketplace/marketplaceOrders';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../i18n/I18nProvider';
import { fmtIDR } from '../kit/format/money';
import { I } from '../kit/icons/I';
import { Pill } from '../kit/settings/Pill';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { CountdownPill } from './CountdownPill';
import { shipByText } from './deadlines';
import { OrderCard } from './OrderCard';

/** A parcel that has yet to be packed. */
export function PackCard(props: { order: MarketplaceOrder; short: readonly StockShort[]; now: number }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { order, now } = props;
  // The goods say so themselves.
  const tellsItself =
    order.pack_badge === 'belum_terhubung' && order.items?.some(({ name }) => name === '') === true;
  // At most two rows. The first is absent without a ship-by time. The second drops its absent
  // parts before joining, so an order without a city or number leaves no stray dot. Empty rows are
  // filtered out where the facts are handed over, as OrderCard would otherwise draw a blank line.
  const facts = [
    order.ship_by_at && t('mkord.cd.shipBefore', { at: shipByText(order.ship_by_at, now, t, locale) }),
    [
      order.buyer_city,
      fmtIDR(order.buyer_paid_minor),
      order.order_number && t('mkord.detail.nota', { no: order.order_number }),
    ]
      .filter(Boolean)
      .join(' · '),
  ];
  // The shortage rows are keyed by variant, so the list passed in must name each variant once. An
  // empty list simply adds no rows.
  return (
    <OrderCard
      order={order}
      lead={
        <>
          <CountdownPill order={order} now={now} />
          {order.cod && <Pill size="md">{t('mkord.badge.cod')}</Pill>}
          {order.preorder && <Pill size="md">{t('mkord.badge.preorder')}</Pill>}
          {order.pack_badge && !tellsItself && (
            <Pill size="md" tone="danger">
              {t(`mkord.badge.${order.pack_badge}`)}
            </Pill>
          )}
        </>
      }
      notes={props.short.map(({ item_variant_id, name, need, recorded }) => (
        <View key={item_variant_id} style={styles.short}>
          <I.AlertTri size={16} color={theme.tonesRose.fg} strokeWidth={2} />
          <Text style={[styles.shortText, { color: theme.tonesRose.fg }]}>
            {t('mkord.pack.shortLine', { name, need, recorded })}
          </Text>
        </View>
      ))}
      facts={facts.filter((fact) => fact !== undefined && fact !== '') as string[]}
    />
  );
}

const styles = StyleSheet.create({
  short: { flexDirection: 'row', gap: 6 },
  shortText: { flex: 1, fontSize: 13, lineHeight: 18, fontWeight: '600' },
});

/*
 * Draws the bar under the parcels that are to be packed: how many are late or due soon, and the
 * button that opens the pick list. Each order is graded by secondsLeft and urgencyOf against one
 * common time, so the counts follow the clock as well as the orders. The button only sets the
 * store in PickListSheet; the sheet is not drawn here.
 */
import type { MarketplaceOrder } from '@meradin/wire/marketplace/marketplaceOrders';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { I } from '../kit/icons/I';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useMinuteNow } from '../sync/useMinuteNow';
import { secondsLeft, urgencyOf } from './deadlines';
import { openPickList } from './pickList/PickListSheet';

/** How pressing it is, and what to do first: fetch the goods from the shelves. */
export function PackFoot({ orders }: { orders: readonly MarketplaceOrder[] }) {
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const now = useMinuteNow(true);
  // This return has to stay below the hooks. They must run in the same order on each render, also
  // when the last parcel leaves the list.
  if (orders.length === 0) return null;
  const urgencies = orders.map((order) => urgencyOf(secondsLeft(order, now), order.preorder));
  const count = (wanted: string) => urgencies.filter((urgency) => urgency === wanted).length;
  // An order falls into one of the two at most: below 0 seconds it is late, from 0 to just under
  // six hours it is red. A parcel 2.5 hours overdue and one with 30 hours left give late 1 and
  // soon 0.
  const [late, soon] = [count('late'), count('red')];
  // A count of 0 gives false and is dropped. With both gone the joined text is empty, and the
  // muted hint about sorting takes its place.
  const texts = [
    late > 0 && t('mkord.pack.overdue', { n: late }),
    soon > 0 && t('mkord.pack.in6h', { n: soon }),
  ].filter(Boolean);
  return (
    <View style={[styles.foot, { backgroundColor: theme.surface }]}>
      {!isPhone && (
        <Text style={[styles.text, { color: texts.length > 0 ? theme.tonesRose.fg : theme.textMuted }]}>
          {texts.join(' · ') || t('mkord.pack.sortHint')}
        </Text>
      )}
      <PrimaryCta
        icon={I.Box}
        label={t('mkord.till.pickOpen', { n: orders.length })}
        onPress={openPickList}
        style={isPhone && styles.wide}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  foot: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    // To the edges of the page, and close to the list above it.
    marginHorizontal: -16,
    marginTop: -12,
    paddingVertical: 10,
    paddingHorizontal: 16,
  },
  text: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  wide: { flex: 1 },
});

/*
 * Lists the channels an outlet can sell on with the price charged on each, and leads to the sheet
 * that edits one. Which of the two is shown depends on the state of useMorePrices: a form in it
 * means a channel was picked, and ChannelPriceSheet then takes the place of the list. Tapping a
 * row sets that form, and going back there removes it. The prices are worked out from the item's
 * stored rules, so a row reflects what has been saved.
 */
import { sizePriceFor } from '@meradin/domain/catalog/channelPrice';
import { formatWeighedRate } from '@meradin/domain/money/weighedRate';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { StyleSheet, View } from 'react-native';
import { useOutlets } from '../../../../api/outlet/useTillOutlet';
import { fmtNum } from '../../../../kit/format/money';
import { I } from '../../../../kit/icons/I';
import { Press } from '../../../../kit/Press';
import { Text } from '../../../../kit/text/Text';
import { useThemeOnly } from '../../../../kit/theme/useTheme';
import { resolveChannelBasePrice } from '../../../../order/itemPrice';
import { weighedUnitOf } from '../../../../order/weighedUnitOf';
import { useEditorText } from '../../useEditorText';
import { ChannelPriceSheet } from './ChannelPriceSheet';
import { rulesOf } from './channelForm';
import { PricesSheet } from './PricesSheet';
import { type PriceChannel, platformPriceGap, priceChannels } from './priceChannels';
import { useMorePrices } from './useMorePrices';

/** What the till charges on each channel. */
export function ChannelPricesSheet({ item, sizes }: { item: CatalogItem; sizes: readonly ItemVariant[] }) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const outlets = useOutlets();
  const { open, setOpen, close } = useMorePrices();
  // Another sheet, or none, may be open in the shared state; this one then stays out of the way.
  // Both early returns come after the hooks, whose order must not change between renders.
  if (open?.sheet !== 'channels') return null;
  if (open.form) return <ChannelPriceSheet item={item} sizes={sizes} typed={open.form} />;

  // A lone size isn't treated as a size, so the item's own price is shown, as in the sheet for one
  // channel.
  const named = sizes.length > 1 ? sizes : [];
  // Widened to plain strings so that includes() below accepts any channel from the list.
  const gap: readonly string[] = platformPriceGap(
    item,
    outlets,
    named.map(({ id }) => id),
  );
  return (
    <PricesSheet
      title={t('morePrices.channels')}
      hint={t('channelPrice.hint')}
      error={null}
      busy={false}
      onClose={close}
    >
      {priceChannels(outlets, item.channel_prices).map((channel) => {
        const name = t(`channelPrice.of.${channel}`);
        // One rule for the channel is enough to count as its own price. Without any, the row is
        // muted and says either that the usual price holds or, for a channel in `gap`, that none
        // is set yet, in gold.
        const isOwn = rulesOf(item.channel_prices, channel).length > 0;
        // Also used as the row's hint, so that the price is read out with the channel's name.
        const price = chargedText(item, named, channel);
        return (
          <Press
            key={channel}
            label={name}
            hint={price}
            onPress={() => setOpen({ sheet: 'channels', form: { channel } })}
            style={[styles.row, { borderColor: theme.rowRule }]}
          >
            <View style={styles.texts}>
              <Text style={styles.name}>{name}</Text>
              {!isOwn && (
                <Text
                  style={[
                    styles.note,
                    { color: gap.includes(channel) ? theme.tonesGold.fg : theme.textMuted },
                  ]}
                >
                  {t(gap.includes(channel) ? 'channelPrice.noneYet' : 'channelPrice.usual')}
                </Text>
              )}
            </View>
            <Text style={[styles.price, !isOwn && { color: theme.textMuted }]}>{price}</Text>
            <I.Chevron size={18} color={theme.textMuted} />
          </Press>
        );
      })}
    </PricesSheet>
  );
}

/** From the cheapest to the dearest size. */
function chargedText(item: CatalogItem, sizes: readonly ItemVariant[], channel: PriceChannel): string {
  const unit = weighedUnitOf(item);
  // Leaves early for an item without several sizes; Math.min and Math.max of no prices would give
  // Infinity and -Infinity.
  if (sizes.length === 0) {
    // resolveChannelBasePrice takes an order type and not a channel: eating in and the QR menu
    // share 'dinein', and other channels go by their own name.
    const type = channel === 'dine_in' || channel === 'qr_menu' ? 'dinein' : channel;
    return formatWeighedRate(resolveChannelBasePrice(item, type), unit);
  }
  const prices = sizes.map((size) => sizePriceFor(item, size, channel));
  // Sizes at 20.000, 18.000 and 25.000 give 18.000 and 25.000. The order of the sizes plays no
  // part.
  const [least, most] = [Math.min(...prices), Math.max(...prices)];
  // The upper end is formatted as a rate if the item is weighed, and as a bare number otherwise.
  // It is left off when the sizes cost the same, so one price stands alone instead of a range.
  const last = unit ? formatWeighedRate(most, unit) : fmtNum(most);
  return formatWeighedRate(least, unit) + (most > least ? ` – ${last}` : '');
}

const styles = StyleSheet.create({
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  texts: { flex: 1, paddingVertical: 8 },
  name: { fontSize: 16, lineHeight: 21, fontWeight: '600' },
  note: { fontSize: 13, lineHeight: 18 },
  price: { fontSize: 16, lineHeight: 21, fontWeight: '700', fontVariant: ['tabular-nums'] },
});

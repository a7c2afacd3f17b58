/*
 * Shows the rows that lead from an item's editor to its channel, quantity and planned prices.
 * Nothing is drawn without an item or without the right to edit prices; otherwise PriceRows works
 * out a short note for each row. Pressing a row puts the sheet to open, with a fresh form where it
 * needs one, into the state from useMorePrices. The sheets are mounted below the rows and get the
 * same item and sizes. Planned prices are read here and handed down, so that the count in the row
 * and the list in the sheet come from one source.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { StyleSheet, View } from 'react-native';
import { useOutlets } from '../../../../api/outlet/useTillOutlet';
import { FormPart } from '../../../../kit/form/FormPart';
import { I } from '../../../../kit/icons/I';
import { Press } from '../../../../kit/Press';
import { Text } from '../../../../kit/text/Text';
import { useThemeOnly } from '../../../../kit/theme/useTheme';
import { isPerKg } from '../../../../order/weighedWork';
import { useCan } from '../../../../session/permissions/useCan';
import { selectableVariants } from '../../../variantLabel';
import { useOpenItem } from '../../useDraft';
import { useEditorText } from '../../useEditorText';
import { ChannelPricesSheet } from './ChannelPricesSheet';
import { PlannedPricesSheet } from './PlannedPricesSheet';
import { platformPriceGap } from './priceChannels';
import { QtyPricesSheet } from './QtyPricesSheet';
import { type MorePrices, newPlan, newTier, useMorePrices } from './useMorePrices';
import { usePlannedPrices } from './usePlannedPrices';

/** Prices beside the usual one. Each is written at once, so the item has to be there. */
export function MorePricesPart() {
  const { item } = useOpenItem();
  const mayReprice = useCan('menu.item.price_edit');
  // The rows are a component of their own because their hooks work on a real item, while the hooks
  // above have to run without one too.
  return item && mayReprice ? <PriceRows item={item} /> : null;
}

function PriceRows({ item }: { item: CatalogItem }) {
  const t = useEditorText();
  const { setOpen } = useMorePrices();
  const outlets = useOutlets();
  const planned = usePlannedPrices(item);
  const sizes = selectableVariants(item.variants ?? []);
  const [size] = sizes;
  // This comes after the hooks, so that their number stays the same between renders. Without a
  // first size there is no id to start a new tier or plan with.
  if (!size) return null;
  // With several sizes a platform needs a price for each: a rule for the small one alone still
  // leaves it in the gap. An item with one size passes no ids and is judged as a whole.
  const sizeIds = sizes.length > 1 ? sizes.map(({ id }) => id) : [];
  const gap = platformPriceGap(item, outlets, sizeIds).map((platform) => t(`channelPrice.of.${platform}`));
  // A channel with fixed prices has a rule for each size, so two rules for one platform must name
  // it once.
  const channels = new Set(
    item.channel_prices.filter(({ is_active }) => is_active).map((each) => each.channel),
  );
  const tiers = item.qty_price_tiers.length;

  // The sheet's name is also the last part of its text key, so a new kind of sheet needs a text
  // under morePrices as well.
  const row = (open: MorePrices, note: string, isWarning = false) => (
    <Row
      label={t(`morePrices.${open.sheet}`)}
      note={note}
      isWarning={isWarning}
      onPress={() => setOpen(open)}
    />
  );
  return (
    <FormPart label={t('morePrices.title')}>
      <View>
        {row(
          { sheet: 'channels' },
          gap.length > 0
            ? t('channelPrice.gapTpl', { platforms: gap.join(', ') })
            : [...channels].map((channel) => t(`channelPrice.of.${channel}`)).join(', '),
          gap.length > 0,
        )}
        {item.kind !== 'weight' &&
          !isPerKg(item) &&
          row(
            { sheet: 'several', form: newTier(size.id) },
            tiers ? t('morePrices.countTpl', { n: tiers }) : '',
          )}
        {row(
          { sheet: 'planned', form: newPlan(size.id) },
          planned.prices.length ? t('morePrices.countTpl', { n: planned.prices.length }) : '',
        )}
      </View>
      <ChannelPricesSheet item={item} sizes={sizes} />
      <QtyPricesSheet item={item} sizes={sizes} />
      <PlannedPricesSheet sizes={sizes} item={item} planned={planned} />
    </FormPart>
  );
}

/**
 * An empty note takes up no second line and gives no hint to a screen reader.
 */
function Row(props: { label: string; note: string; isWarning: boolean; onPress: () => void }) {
  const theme = useThemeOnly();
  return (
    <Press
      label={props.label}
      hint={props.note || undefined}
      onPress={props.onPress}
      style={[styles.row, { borderColor: theme.rowRule }]}
    >
      <View style={styles.texts}>
        <Text style={styles.label}>{props.label}</Text>
        {props.note !== '' && (
          <Text style={[styles.note, { color: props.isWarning ? theme.tonesGold.fg : theme.textSub }]}>
            {props.note}
          </Text>
        )}
      </View>
      <I.Chevron size={18} color={theme.textMuted} />
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  texts: { flex: 1, paddingVertical: 8 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  note: { fontSize: 13, lineHeight: 18 },
});

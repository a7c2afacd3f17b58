/*
 * Lists the contents of a parcel, or just the number of items when the lines aren't given. Each
 * line shows what is still to be packed, what was cancelled, and whether the shop's article is
 * linked to one of the outlet's own.
 */
import type { MarketplaceOrder, MarketplaceOrderLine } from '@meradin/wire/marketplace/marketplaceOrders';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';

/** What goes into the parcel. */
export function ItemsText({ order: { items = [], item_count, status } }: { order: MarketplaceOrder }) {
  const t = useT();
  // Without lines the count is all there is to show.
  if (items.length === 0) return <Text style={styles.line}>{t('mkord.line.count', { n: item_count })}</Text>;
  return (
    <View style={styles.lines}>
      {items.map((line, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two lines may be the same in all they say
        <Line key={at} line={line} isOver={status !== undefined} />
      ))}
    </View>
  );
}

/**
 * `isOver` is true once the order has a status. The warning about a missing link is then left out.
 */
function Line({ line, isOver }: { line: MarketplaceOrderLine; isOver: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  // An empty `name` means not linked, and the shop's title stands in for it. A name that differs
  // from the title gets the title below it in small print.
  const { name, title, quantity } = line;
  // Three ordered and one cancelled shows 2× with a note about the one. Three of three leaves 0,
  // and the line shows the full 3× struck through, since 0× would say nothing.
  const left = quantity - line.cancelled;
  const isCancelled = left <= 0;
  return (
    <View>
      <Text
        style={[styles.line, isCancelled && { color: theme.textMuted, textDecorationLine: 'line-through' }]}
      >
        <Text style={styles.quantity}>{isCancelled ? quantity : left}×</Text> {name || title}
      </Text>
      {line.cancelled > 0 && (
        <MutedText style={styles.about}>
          {isCancelled ? t('mkord.line.cancelled') : t('mkord.line.someCancelled', { n: line.cancelled })}
        </MutedText>
      )}
      {name === '' && !isOver && (
        <Text style={[styles.about, styles.strong, { color: theme.tonesRose.fg }]}>
          {t('mkord.line.notLinked')}
        </Text>
      )}
      {name !== '' && name !== title && (
        <MutedText numberOfLines={1} style={styles.about}>
          {title}
        </MutedText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  lines: { gap: 4 },
  line: { fontSize: 15, lineHeight: 21, fontWeight: '600' },
  quantity: { fontSize: 15, lineHeight: 21, fontWeight: '700', fontVariant: ['tabular-nums'] },
  about: { fontSize: 13, lineHeight: 18 },
  strong: { fontWeight: '600' },
});

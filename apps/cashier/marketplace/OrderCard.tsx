/*
 * Draws one marketplace order as a column of rows whose sequence is fixed here, while the caller
 * fills the slots around them. Number, platform, shop, goods and the buyer's note come from the
 * order itself. The lead, task, notes, facts and foot come from the section that shows the card,
 * as PackCard does with its countdown and shortages. It keeps no state and only reads the order.
 */
import type { MarketplaceOrder } from '@meradin/wire/marketplace/marketplaceOrders';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { shortNo } from './deadlines';
import { ItemsText } from './ItemsText';
import { usePlatformName } from './platforms';

/** One order: its number and shop, what is in it, and what its section adds. */
export function OrderCard(props: {
  order: MarketplaceOrder;
  /** Before the number, such as how much time is left. */
  lead?: ReactNode;
  /** What there is to do, above all else. */
  task?: string;
  /** Small facts, one row each. */
  facts?: readonly string[];
  /** Between the goods and the facts. */
  notes?: ReactNode;
  /** The last row, such as a button. */
  foot?: ReactNode;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const nameOf = usePlatformName();
  // Facts default to an empty list so that their length can be read below when a section passes
  // none. They are joined with line breaks, so two facts are two lines of a single text.
  const { order, facts = [] } = props;
  const { buyer_note: note } = order;
  // The number shown is the tail from shortNo, so INV/1/ABC123 reads #ABC123, while the
  // accessibility label keeps it whole. With a lead the number is pushed to the far end of the
  // head, without one it starts the row.
  return (
    <View
      testID={`online-order-${order.id}`}
      style={[styles.card, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}
    >
      <View style={styles.head}>
        {props.lead}
        <Text
          numberOfLines={1}
          style={[styles.number, props.lead !== undefined && styles.atEnd]}
          accessibilityLabel={order.external_order_no}
        >
          #{shortNo(order.external_order_no)}
        </Text>
      </View>
      {props.task && <Text style={styles.task}>{props.task}</Text>}
      <MutedText numberOfLines={2} style={styles.fact}>
        {[nameOf(order.platform), order.shop_name].filter(Boolean).join(' · ')}
      </MutedText>
      <ItemsText order={order} />
      {note && (
        <View style={[styles.note, { backgroundColor: theme.tonesGold.bg }]}>
          <Text style={[styles.noteText, { color: theme.tonesGold.fg }]}>
            <Text style={[styles.noteText, styles.strong, { color: theme.tonesGold.fg }]}>
              {t('mkord.note.label')}
            </Text>
            {` “${note}”`}
          </Text>
        </View>
      )}
      {props.notes}
      {facts.length > 0 && <MutedText style={styles.fact}>{facts.join('\n')}</MutedText>}
      {props.foot && <View style={styles.foot}>{props.foot}</View>}
    </View>
  );
}

/**
 * The auto margin above the foot takes up spare height, so a button sits at the bottom of a card
 * that is stretched beyond its content. The head has a least height, which keeps it from shrinking
 * to the number alone.
 */
const styles = StyleSheet.create({
  card: { flex: 1, gap: 8, padding: 14, borderRadius: 16 },
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6, minHeight: 28 },
  number: { fontSize: 16, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  atEnd: { marginLeft: 'auto' },
  task: { fontSize: 16, lineHeight: 21, fontWeight: '700' },
  fact: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  note: { paddingVertical: 8, paddingHorizontal: 12, borderRadius: 12 },
  noteText: { fontSize: 13, lineHeight: 18 },
  strong: { fontWeight: '700' },
  foot: { marginTop: 'auto', paddingTop: 4 },
});

/*
 * Draws a customer's orders as checkbox rows, grouped under headings by how far the goods have
 * come. It keeps no state: the parent hands in the ticked orders and the rule for what may go, and
 * a tap goes back through onTick with the order's id and the opposite of its present tick. The
 * parent then renders anew with a fresh ticked list. The small texts of a row are optional bits,
 * where false or empty ones are filtered out before joining.
 */
import { StyleSheet, View } from 'react-native';
import { Tick } from '../../kit/controls/Tick';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { lineSummary, saidNumber, type Words, wishesOf } from '../../titipan/board/goodsWords';
import { dayWithin } from '../board/dayText';
import { owedDeposit, type Preorder, standingParts } from '../board/preorder';

/** What the customer takes along now, and what has yet to come. */
export function PickList(props: {
  orders: readonly Preorder[];
  /** Those among them that stand on the customer's own name. */
  own: readonly Preorder[];
  words: Words;
  /**
   * A row that fails this is disabled and drawn in the subdued ink, yet it stays in the list so
   * that the customer hears about it too.
   */
  canGo: (preorder: Preorder) => boolean;
  ticked: readonly Preorder[];
  onTick: (orderId: string, isTicked: boolean) => void;
}) {
  const theme = useThemeOnly();
  const { orders, own, words, canGo, ticked } = props;
  const { t, locale } = words;
  // The first match wins: a ready order stands under 'now' whatever its other fields say, and an
  // unavailable one isn't listed as come even if isOnShelf is set.
  const titleOf = ({ status, unavailable_at, isOnShelf }: Preorder) =>
    status === 'ready'
      ? 'preorderPickup.now'
      : unavailable_at
        ? 'preorderPickup.unavailable'
        : isOnShelf
          ? 'preorderBoard.list.come'
          : 'preorderPickup.later';
  // A Set keeps the order of first appearance, so the headings follow the orders: ready, later,
  // ready gives two parts, the first with two rows. A heading without rows can't arise.
  const titles = [...new Set(orders.map(titleOf))];
  const parts = titles.map((key) => ({
    title: t(key),
    rows: orders.filter((each) => titleOf(each) === key),
  }));
  return parts.map(({ title, rows }) => (
    <View key={title} style={styles.part}>
      <SubText role="heading" style={styles.title}>
        {title}
      </SubText>
      {rows.map((order, at) => {
        // Compared by object, not by order_id: ticked has to hold the very objects that are in
        // orders, as a filter over them gives. Copies would show as unticked.
        const isTicked = ticked.includes(order);
        const isIdle = !canGo(order);
        // False for an order on the customer's own name, so a name is shown and read out just
        // where it differs.
        const whose = !own.includes(order) && order.customer_name;
        const ink = { color: isIdle ? theme.textSub : theme.text };
        const day =
          order.status !== 'ready' && t('preorderPickup.dayTpl', { day: dayWithin(order.ready_at, words) });
        const paid = order.paid_minor > 0 && t('preorderPickup.dpTpl', { amount: fmtNum(order.paid_minor) });
        const wishes = wishesOf(order, locale);
        const deposit = owedDeposit(order);
        const owed = deposit > 0 && t('preorderPickup.noDpTpl', { amount: fmtNum(deposit) });
        return (
          <Press
            key={order.order_id}
            role="checkbox"
            checked={isTicked}
            disabled={isIdle}
            label={[whose, lineSummary(order, locale), fmtIDR(order.grand_total_minor)]
              .filter(Boolean)
              .join(', ')}
            onPress={() => props.onTick(order.order_id, !isTicked)}
            testID={`pick-${saidNumber(order)}`}
            style={[styles.row, { borderColor: theme.rowRule }, at === 0 && styles.first]}
          >
            <Tick isOn={isTicked} />
            <View style={styles.texts}>
              <Text numberOfLines={2} style={[styles.name, ink]}>
                {lineSummary(order, locale)}
              </Text>
              {whose && <Text style={[styles.wishes, ink]}>{whose}</Text>}
              {wishes !== '' && <Text style={[styles.wishes, ink]}>{wishes}</Text>}
              <SubText style={styles.sub}>
                {[saidNumber(order), day, paid, owed, splitText(order, t)].filter(Boolean).join(', ')}
              </SubText>
            </View>
            <Text style={[styles.amount, ink]}>{fmtNum(order.grand_total_minor)}</Text>
          </Press>
        );
      })}
    </View>
  ));
}

/** Whoever reads one number finds the other. */
function splitText(order: Preorder, t: Words['t']): string {
  // A part that was split off names its root and stops there; otherwise the order names the parts
  // that still stand. With neither, the empty text is dropped by the caller's filter.
  const root = order.preorder?.split_root;
  if (root) return t('preorderPickup.partOf', { nota: saidNumber(root) });
  const parts = standingParts(order);
  return parts.length > 0 ? t('preorderPickup.parts', { notas: parts.map(saidNumber).join(', ') }) : '';
}

const styles = StyleSheet.create({
  part: { marginTop: 16 },
  title: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  row: {
    minHeight: 64,
    paddingVertical: 6,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderTopWidth: 1,
  },
  first: { borderTopWidth: 0 },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  wishes: { fontSize: 14, lineHeight: 19, fontWeight: '500' },
  sub: { fontSize: 13, lineHeight: 17 },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});

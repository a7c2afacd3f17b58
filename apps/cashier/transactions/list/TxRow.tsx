/*
 * Draws one sale as a tile of fixed height: icon of the payment, number and items with the amount,
 * and below them a caption with the state, if there is one. The words and the state come from
 * helpers that take the order, so the row keeps nothing of its own. It is memoized, which pays off
 * while the parent hands over the same order object and the same onPress.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { soldElsewhere } from '../../api/outlet/soldAt';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { clockAt } from '../../kit/format/clock';
import { I, type IconComponent } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { StatusLabel } from '../../kit/settings/StatusLabel';
import { Rupiah } from '../../kit/text/Rupiah';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { type MethodFamily, methodFamily, orderTenderLabel, primaryMethod } from '../../payment/methodFamily';
import { groupOrderLines } from '../states/groupOrderLines';
import { txItemsSummary, txNotaLabel, txRowCaption } from '../states/txCaption';
import { servedBy } from '../states/txPeople';
import { txRowState } from './txRowState';
import { ROW_GAP, ROW_HEIGHT, settledAt } from './txRows';

/**
 * The Record type demands an icon for each family, so a new family doesn't compile until it has
 * one here.
 */
const ICONS: Record<MethodFamily, IconComponent> = {
  cash: I.Cash,
  qris: I.Qr,
  kartu: I.Card,
  ewallet: I.Wallet,
  transfer: I.Send,
  debt: I.Receipt,
  points: I.Sparkles,
  ayo: I.Calendar,
  other: I.Wallet,
};

/** One sale: what a guest would tell about it, and what became of it. */
export const TxRow = memo(function TxRow(props: {
  order: RecentOrder;
  /** Says why it is among what somebody looked for. */
  slip?: string | undefined;
  selected: boolean;
  /**
   * Gets the id, so one function can serve all rows; a closure made per row would defeat the memo.
   */
  onPress: (id: string) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const lang = useCurrentLang();
  const locale = langToLocale(lang);
  const { order, selected } = props;
  const FamilyIcon = ICONS[methodFamily(primaryMethod(order))];
  // Null for a sale with nothing to remark: then the caption has the second line to itself and no
  // label is drawn.
  const state = txRowState(order, t);
  // Parts that are empty or missing drop out at the join, as does the empty string when servedBy
  // names nobody. The caption has one line and is cut at its end, so the slip stands first, where
  // it survives a narrow row.
  const about = [
    props.slip,
    clockAt(settledAt(order), locale),
    soldElsewhere(order),
    txNotaLabel(order),
    txRowCaption(order, t),
    order.split_from_order_number && t('tx.row.splitOfTpl', { order: order.split_from_order_number }),
    servedBy([order])
      .map(({ name }) => name)
      .join(', '),
    orderTenderLabel(order, t),
  ];
  // This stays the full total of the sale even after a refund; the state label tells what went
  // back. Where the state strikes it, the amount is muted and crossed out.
  const amount = (
    <Rupiah
      amount={order.grand_total}
      style={[styles.amount, state?.strike && { color: theme.textMuted, textDecorationLine: 'line-through' }]}
    />
  );
  // Whatever isn't gold comes out rose, a missing state too, but the tone is used just where there
  // is a state.
  const tone = state?.tone === 'gold' ? theme.tonesGold : theme.tonesRose;
  const title = (
    <SubText numberOfLines={1} style={styles.items}>
      <Text style={[styles.number, { color: theme.text }]}>{order.order_number}</Text>
      {`\u2002${txItemsSummary(groupOrderLines(order.lines), lang)}`}
    </SubText>
  );
  const caption = (
    <MutedText numberOfLines={1} style={styles.about}>
      {about.filter(Boolean).join(' · ')}
    </MutedText>
  );
  // Each part less is time won while thousands of rows fly by.
  return (
    <Press
      selected={selected}
      onPress={() => props.onPress(order.id)}
      style={[
        styles.tile,
        { backgroundColor: theme.surface, boxShadow: theme.liftShadow },
        { borderColor: selected ? theme.chosen : theme.surface },
      ]}
    >
      <View style={[styles.icon, { backgroundColor: theme.chip }]}>
        <FamilyIcon size={18} color={theme.textSub} />
      </View>
      <View style={styles.texts}>
        <View style={styles.line}>
          {order.customer_tier && order.customer_tier !== 'reguler' && (
            <I.Crown size={14} color={theme.tonesGold.fg} />
          )}
          {title}
          {amount}
        </View>
        {state ? (
          <View style={styles.line}>
            {caption}
            <StatusLabel size={12} label={state.label} dot={tone.border} color={tone.fg} />
          </View>
        ) : (
          caption
        )}
      </View>
    </Press>
  );
});

/**
 * The tile and its bottom margin add up to ROW_HEIGHT, the step by which txRows places the rows; a
 * change of one without the other shifts the list. The border is there unselected too, in the
 * colour of the surface, so choosing a row moves nothing.
 */
const styles = StyleSheet.create({
  tile: {
    height: ROW_HEIGHT - ROW_GAP,
    marginBottom: ROW_GAP,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 12,
    borderRadius: 16,
    borderWidth: 2,
  },
  icon: { width: 36, height: 36, borderRadius: 11, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, minWidth: 0 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  items: { flexGrow: 1, flexShrink: 1, fontSize: 14, lineHeight: 20 },
  number: { fontSize: 15, fontWeight: '700' },
  about: { flexGrow: 1, flexShrink: 1, fontSize: 13, lineHeight: 18, fontVariant: ['tabular-nums'] },
  amount: { flexShrink: 0, fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});

/*
 * Lists orders that were put aside, each with a summary, a line of context and buttons to resume
 * or discard it. The orders come in as props, and a press only hands the id back, so asking before
 * a discard is up to the caller. findParked narrows such a list by what was typed. It searches the
 * same name that the rows show, so whatever is read there can be looked up.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { formatNota } from '@meradin/domain/titipan/notaNumber';
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { guestNameOf } from '../cart/guestName';
import { chairOf } from '../cart/serviceCart';
import { useEditorText } from '../catalog/editor/useEditorText';
import { useLocale } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { timeSince } from '../kit/format/days';
import { fmtIDR } from '../kit/format/money';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { partsInHand } from './moneyInHand';
import { cartOfParked, type ParkedOrder, parkedLineSummary } from './parkedOrders';
import { parkedTotal } from './parkedTotal';

export interface ParkedOrderListProps {
  parked: readonly ParkedOrder[];
  onRestore: (id: string) => void;
  onDiscard: (id: string) => void;
}

/** Of what somebody leaves here, also the number that may stand on the bag already. */
function nameOf(entry: ParkedOrder): string {
  // The two drop-offs are not mixed: if dropOff is there but has no name, the customer and then
  // the guest are tried, not the name in leftDropOff.
  const { name, nota } = entry.dropOff ?? entry.leftDropOff ?? {};
  const who = name || entry.customer?.name || guestNameOf(entry);
  // Either part may be missing. With neither, the result is an empty string, which the row leaves
  // out of its context.
  return [nota && formatNota('', nota.letter, nota.seq), who].filter(Boolean).join(' ');
}

/** By the number that was called out, or by the customer. */
export function findParked(parked: readonly ParkedOrder[], query: string): readonly ParkedOrder[] {
  const wanted = query.trim().toLowerCase();
  if (!wanted) return parked;
  // The number must match in full, while a piece of the name is enough. "1" finds order 1, but
  // order 12 only if its name has a 1 in it. An order without a number compares as an empty
  // string, which a query never is at this point.
  return parked.filter(
    (entry) => `${entry.number ?? ''}` === wanted || nameOf(entry).toLowerCase().includes(wanted),
  );
}

/** The latest first. */
export function ParkedOrderList({ parked, onRestore, onDiscard }: ParkedOrderListProps) {
  const t = useEditorText();
  // Sorted as a copy, because sort reorders its array in place and this one belongs to the caller.
  const latestFirst = [...parked].sort((a, b) => b.parkedAt - a.parkedAt);
  return (
    <>
      {latestFirst.map((entry, at) => (
        <ParkedRow
          key={entry.id}
          entry={entry}
          isFirst={at === 0}
          onRestore={() => onRestore(entry.id)}
          onDiscard={() => onDiscard(entry.id)}
        />
      ))}
      {parked.length === 0 && (
        <View style={styles.empty}>
          <Text style={styles.name}>{t('parkedOrders.empty')}</Text>
          <MutedText style={[styles.second, { textAlign: 'center' }]}>
            {t('parkedOrders.emptyHint')}
          </MutedText>
        </View>
      )}
    </>
  );
}

function ParkedRow(props: {
  entry: ParkedOrder;
  isFirst: boolean;
  onRestore: () => void;
  onDiscard: () => void;
}) {
  const { entry, isFirst, onRestore, onDiscard } = props;
  const t = useEditorText();
  const theme = useThemeOnly();
  const time = timeSince(entry.parkedAt, useLocale());
  // Worked out again only when the entry is another object; a change made inside the same object
  // would leave the old total standing.
  const total = useMemo(() => parkedTotal(entry), [entry]);
  // What comes to an open bill is only a part of what that was paid for.
  const paid = entry.bill ? 0 : addAmounts(partsInHand(entry).map(({ amount }) => amount));
  const { table, guests = 0 } = cartOfParked(entry);
  // The table goes before the order type, and a seat that chairOf finds goes before both.
  const place = table ? t('parkedOrders.tableTpl', { code: table.code }) : t(`orderType.${entry.orderType}`);
  // Money already in hand comes first and changes the wording of the total after it; at 0 the
  // total stands alone. False and empty parts are filtered out before the join, so an order with
  // no guests and no name leaves no stray dots.
  const context = [
    paid > 0 && t('order.partPaidTpl', { amount: fmtIDR(paid) }),
    paid > 0 ? t('split.leftTpl', { amount: fmtIDR(total) }) : fmtIDR(total),
    time,
    // Where everything is sold in one way, its name says nothing.
    chairOf(entry)?.name ?? place,
    guests > 0 && t('parkedOrders.guestsTpl', { n: guests }),
    nameOf(entry),
  ];
  return (
    <View style={[styles.row, !isFirst && { borderTopWidth: 1, borderColor: theme.rowRule }]}>
      {entry.number !== undefined && (
        <View style={[styles.number, { backgroundColor: theme.chip }]}>
          <Text style={styles.numberText}>{entry.number}</Text>
        </View>
      )}
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.name}>
          {parkedLineSummary(entry.order, t)}
        </Text>
        <MutedText style={styles.second}>{context.filter(Boolean).join(' · ')}</MutedText>
        {entry.queue?.takenElsewhere && (
          <Text style={[styles.second, { color: theme.tonesGold.fg }]}>{entry.queue.takenElsewhere}</Text>
        )}
      </View>
      <View style={styles.actions}>
        <Press label={t('parkedOrders.discardTpl', { time })} onPress={onDiscard} style={styles.discard}>
          <I.Trash size={20} color={theme.textMuted} />
        </Press>
        <GhostButton onPress={onRestore}>{t('parkedOrders.resume')}</GhostButton>
      </View>
    </View>
  );
}

/**
 * The texts ask for a width of 180 and may grow. When the buttons no longer fit beside them they
 * wrap to the next line, where the automatic left margin keeps them at the right edge.
 */
const styles = StyleSheet.create({
  // On phones the buttons stand below the texts.
  row: {
    minHeight: 72,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 8,
    paddingVertical: 10,
  },
  number: { width: 44, height: 44, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  numberText: { fontSize: 18, lineHeight: 22, fontWeight: '700' },
  texts: { flexGrow: 1, flexBasis: 180, maxWidth: '100%', gap: 2, paddingLeft: 4 },
  actions: { flexDirection: 'row', alignItems: 'center', gap: 8, marginLeft: 'auto' },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  second: { fontSize: 13, lineHeight: 18 },
  discard: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  empty: { paddingVertical: 32, alignItems: 'center', gap: 6 },
});

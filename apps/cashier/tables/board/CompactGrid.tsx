/*
 * Lays out the sections of the board as wrapping rows of CompactCard. The width gives the number
 * of columns, and that gives how many cards the first render draws; an effect then lifts the limit
 * as a transition. For each table the bills are boiled down to plain values before they reach the
 * memoized card.
 */
import { startTransition, useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { useTabAmountDue } from '../../bills/useTabAmountDue';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { elapsedMins, elapsedShort } from '../../kit/format/orderAge';
import { MutedText, SubText } from '../../kit/text/Text';
import { tableElapsedTone } from '../states/tableElapsedTone';
import { CompactCard } from './CompactCard';
import type { TableSection } from './useBoardSections';
import type { BoardTable } from './useTablesBoard';

const GAP = 8;
const TILE_MIN = 176;
/** Drawn at once; the others follow before anybody has read these. */
const FIRST_ROWS = 3;

/** The tables, area by area, in as many columns as there is room for. */
export function CompactGrid(props: {
  sections: readonly TableSection[];
  /** With the area above its tables. */
  named: boolean;
  /**
   * The room for the grid, without the half gaps it reaches out on both sides.
   */
  width: number;
  now: number;
  onPick: (tableId: string) => void;
  onMore: (tableId: string) => void;
}) {
  const t = useT();
  const { now, onPick, onMore } = props;
  const dueOf = useTabAmountDue();
  // Either the id of an order or, before there is one, of a table. Tiles compare it with both.
  const current = useCart(({ orderId, table }) => (orderId ? resolveOrderId(orderId) : table?.id));
  // A width of 1000 gives 1008 / 184, so 5 columns. A narrow 300 would give 1 and is raised to 2.
  const columns = Math.max(2, Math.floor((props.width + GAP) / (TILE_MIN + GAP)));
  const [room, setRoom] = useState(columns * FIRST_ROWS);
  // Large restaurants see the first tables at once, and the rest a moment later.
  useEffect(() => startTransition(() => setRoom(Number.POSITIVE_INFINITY)), []);
  // Counts down across the sections within one render, so they have to be taken in the order
  // shown. With room for 15, sections of 10 and 8 tables draw 10 and 5. Once the room is infinite,
  // nothing is cut off.
  let left = room;
  const take = (places: readonly BoardTable[]) => {
    const taken = places.slice(0, left);
    left -= taken.length;
    return taken;
  };
  // Name, time and tone come from the first bill, the sum from all of them.
  const tileOf = ({ table, status, bills, booking }: BoardTable) => (
    <View key={table.id} style={{ width: `${100 / columns}%`, padding: GAP / 2 }}>
      <CompactCard
        table={table}
        status={status}
        isSeated={booking?.seated ?? false}
        bills={bills.length}
        due={bills.reduce((sum, bill) => sum + dueOf(bill), 0)}
        since={bills[0] ? elapsedShort(elapsedMins(bills[0].opened_at, now), t) : ''}
        tone={tableElapsedTone(bills[0]?.opened_at ?? '', now)}
        name={bills[0]?.customer_name?.trim() ?? ''}
        isCurrent={table.id === current || bills.some(({ id }) => id === current)}
        onPick={onPick}
        onMore={onMore}
      />
    </View>
  );
  return (
    <ScrollView style={styles.list} contentContainerStyle={styles.content}>
      {props.sections.map(({ key, label, free, places, tally }) => (
        <View key={key}>
          {props.named && (
            <SubText role="heading" aria-level={2} style={styles.area}>
              {label || t('tables.area.lain')}
              <MutedText style={{ fontWeight: '500' }}>
                {' · '}
                {t('tables.freeTpl', { n: free })}
                {tally !== undefined &&
                  tally.seatsUsed > 0 &&
                  ` · ${t('tables.seatsUsedTpl', { used: tally.seatsUsed, total: tally.seatsTotal })}`}
              </MutedText>
            </SubText>
          )}
          <View style={styles.tiles}>{take(places).map(tileOf)}</View>
        </View>
      ))}
    </ScrollView>
  );
}

/**
 * Half a gap pads each tile, and the negative margin takes it back at the outer edges.
 */
const styles = StyleSheet.create({
  list: { flex: 1, marginHorizontal: -GAP / 2 },
  content: { gap: 12, paddingBottom: 24 },
  area: { paddingHorizontal: GAP / 2, paddingBottom: 4, fontSize: 14, lineHeight: 20, fontWeight: '700' },
  tiles: { flexDirection: 'row', flexWrap: 'wrap' },
});

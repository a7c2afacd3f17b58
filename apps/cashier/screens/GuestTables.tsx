/*
 * Lays out an outlet's tables with the guest desk's own panel beside them in a row. One clock
 * serves both the board and the desk, and the desk gets the board's tables as its places, so both
 * judge by the same moment. The desk hands back what the view needs: a button for its head and the
 * handlers for a pick and for seating.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { UncertainBookings } from '../booking/UncertainBookings';
import { useGuestDesk } from '../booking/useGuestDesk';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useMinuteNow } from '../sync/useMinuteNow';
import { TablesView } from '../tables/board/TablesView';
import { useTablesBoard } from '../tables/board/useTablesBoard';

/** The tables, and beside them whoever has reserved one or waits for one. */
export function GuestTables({ outletId, above }: { outletId: string; above?: ReactNode }) {
  const theme = useThemeOnly();
  const now = useMinuteNow(true);
  const { tables: places } = useTablesBoard(outletId, now);
  // While `bar` is set it takes the place of `above`, so the caller's banner shows only when the
  // desk has no bar.
  const { button, bar, beside, sheets, onPick, seatHeld } = useGuestDesk({ outletId, now, places });
  return (
    <View style={[styles.page, { backgroundColor: theme.surface }]}>
      <View style={styles.tables}>
        <UncertainBookings outletId={outletId} />
        <TablesView headEnd={button} above={bar || above} onPick={onPick} seatHeld={seatHeld} />
      </View>
      {beside}
      {sheets}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, minHeight: 0, flexDirection: 'row' },
  tables: { flex: 1, minWidth: 0 },
});

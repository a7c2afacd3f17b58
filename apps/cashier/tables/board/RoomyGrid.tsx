/*
 * Draws the tables as a list of large cards with up to two bills on each. The width gives the
 * columns, and useStillOrder gives the order in which the cards stand. A card works out its texts
 * from the table, its bills and the passed time. One press area fills the whole card behind its
 * contents, and the two buttons lie above it.
 */
import { FlatList, StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useTabAmountDue } from '../../bills/useTabAmountDue';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtIDR } from '../../kit/format/money';
import { elapsedMins, elapsedShort } from '../../kit/format/orderAge';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { StatusLabel } from '../../kit/settings/StatusLabel';
import { Rupiah } from '../../kit/text/Rupiah';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useAreaName } from '../areas/useBoardAreas';
import { reservedTime } from '../states/bookingNote';
import { pickerStatusLook, pickerTablePickable } from '../states/pickerStatus';
import { tableStatusKey } from '../states/statusLook';
import { tableElapsedTone } from '../states/tableElapsedTone';
import { tableNeedsCleaning } from '../states/tableStatus';
import type { BoardOrder } from './boardPrefs';
import { PlaceNote } from './PlaceNote';
import { useStillOrder } from './stillOrder';
import type { BoardTable } from './useTablesBoard';

const GAP = 12;
const CARD_MIN = 300;
/**
 * The card has a fixed height, so further bills share one line: of 5 bills 2 are listed, and the
 * line tells of 3 more and their sum.
 */
const SHOWN_BILLS = 2;

/**
 * What the grid passes on to its cards unchanged.
 */
interface Picks {
  now: number;
  onPick: (tableId: string) => void;
  onMore: (tableId: string) => void;
}

/** Fewer tables with more about each. */
export function RoomyGrid(
  props: Picks & { places: readonly BoardTable[]; order: BoardOrder; width: number },
) {
  const { places, order, width, ...picks } = props;
  // At least one column. A width of 936 gives 948 / 312, so 3 columns, with cards of (936 - 24) /
  // 3 = 304. At 280 the division gives 0, which is raised to 1.
  const columns = Math.max(1, Math.floor((width + GAP) / (CARD_MIN + GAP)));
  // Touches on the list are reported back to the hook that decides the order.
  const { ordered, onTouch } = useStillOrder(places, order);
  // FlatList can't change its number of columns once mounted, so the key mounts a new one, which
  // starts at the top again. It also accepts a wrapper style only with more than one column. The
  // cards get a width in points, so a last row that isn't full doesn't stretch them.
  return (
    <FlatList
      key={columns}
      data={ordered}
      numColumns={columns}
      keyExtractor={({ table }) => table.id}
      onTouchStart={onTouch}
      columnWrapperStyle={columns > 1 && styles.row}
      contentContainerStyle={styles.content}
      renderItem={({ item }) => (
        <View style={{ width: (width - GAP * (columns - 1)) / columns }}>
          <RoomyCard place={item} {...picks} />
        </View>
      )}
    />
  );
}

/**
 * The press area calls onPick whatever the status is, also where the card has no button to begin
 * or go on. The receiver has to handle such tables.
 */
function RoomyCard({ place, now, onPick, onMore }: Picks & { place: BoardTable }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  // Sums are remembered by bill object, so drawing the card again as time passes doesn't add up
  // the same bills anew.
  const dueOf = useTabAmountDue();
  const areaName = useAreaName();
  const { table, status, bills } = place;
  const { key, tone } = pickerStatusLook(status, place.booking?.seated ?? false, theme.dark);
  // Undefined without bills. The rest of the card takes it as the sign of whether guests are
  // there.
  const [first] = bills;
  const inks = { muted: theme.textMuted, gold: theme.tonesGold.fg, rose: theme.tonesRose.fg };
  // An area without a name and a missing or zero number of seats are filtered out, so no separator
  // is left beside them.
  const about = [areaName(table.area), table.seats && t('tables.seatsTpl', { n: table.seats })];
  // The status word doesn't tell of this, so the broom and the label do.
  const isUncleared = first !== undefined && tableNeedsCleaning(table);
  // Others have it reserved for soon.
  const expected = first && !place.booking?.seated ? reservedTime(table, clockNow(), locale) : '';
  // Children drawn later lie above the press area and would catch its touches. Containers with
  // buttons in them let touches through around these, and plain texts ignore them altogether. A
  // new child needs one or the other, or that part of the card stops reacting. PlaceNote gets no
  // fallback, as the seats already stand in the line above.
  return (
    <View
      pointerEvents="box-none"
      style={[styles.card, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}
    >
      {/* Behind the two buttons, which can't lie in another one. */}
      <Press
        label={[`${table.code} ${t(key)}`, isUncleared && t(tableStatusKey('dirty'))]
          .filter(Boolean)
          .join(', ')}
        onPress={() => onPick(table.id)}
        onLongPress={() => onMore(table.id)}
        style={StyleSheet.absoluteFill}
      />
      <View pointerEvents="box-none" style={styles.head}>
        <Text numberOfLines={1} style={[styles.code, styles.still]}>
          {table.code}
        </Text>
        <View pointerEvents="none" style={styles.grow}>
          <StatusLabel label={t(key)} dot={tone.dot} color={tone.word} />
        </View>
        {isUncleared && <I.Broom size={18} color={theme.textMuted} />}
        <Press label={t('tables.moreTpl', { code: table.code })} onPress={() => onMore(table.id)} reach={10}>
          <I.More size={20} color={theme.textMuted} />
        </Press>
      </View>
      <MutedText numberOfLines={1} style={[styles.about, styles.still]}>
        {about.filter(Boolean).join(' · ')}
        {first && (
          <Text style={{ color: inks[tableElapsedTone(first.opened_at, now)] }}>
            {` · ${elapsedShort(elapsedMins(first.opened_at, now), t)}`}
          </Text>
        )}
      </MutedText>
      <View pointerEvents="box-none" style={styles.foot}>
        <View pointerEvents="none" style={styles.bills}>
          {!first && (
            <PlaceNote
              isRoomy
              table={table}
              status={status}
              style={[styles.note, { color: theme.textSub }]}
            />
          )}
          {expected !== '' && (
            <Text style={[styles.about, { color: theme.tonesGold.fg }]}>
              {t('booking.expectedTpl', { time: expected })}
            </Text>
          )}
          {bills.slice(0, SHOWN_BILLS).map((bill) => (
            <View key={bill.id} style={styles.bill}>
              <Rupiah amount={dueOf(bill)} style={styles.due} />
              <SubText numberOfLines={1} style={styles.guest}>
                {bill.customer_name?.trim()}
              </SubText>
            </View>
          ))}
          {bills.length > SHOWN_BILLS && (
            <MutedText style={styles.about}>
              {t('tables.moreBillsTpl', {
                n: bills.length - SHOWN_BILLS,
                amount: fmtIDR(bills.slice(SHOWN_BILLS).reduce((sum, bill) => sum + dueOf(bill), 0)),
              })}
            </MutedText>
          )}
        </View>
        {pickerTablePickable(status) && status !== 'dirty' && (
          <GhostButton onPress={() => onPick(table.id)}>
            {t(first ? 'tables.goOn' : 'tables.begin')}
          </GhostButton>
        )}
      </View>
    </View>
  );
}

/**
 * The fixed height keeps rows even, whatever a card has to tell. The foot takes the height left
 * under the two upper lines and sets its contents at the bottom. The gap of the row has to equal
 * the one in the width calculation, or the cards would not fill the row exactly.
 */
const styles = StyleSheet.create({
  content: { gap: GAP, paddingBottom: 24 },
  row: { gap: GAP },
  card: { height: 168, gap: 4, padding: 16, borderRadius: 16 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  grow: { flex: 1 },
  still: { pointerEvents: 'none' },
  code: { flexShrink: 1, fontSize: 24, lineHeight: 30, fontWeight: '700' },
  about: { fontSize: 13, lineHeight: 18, fontWeight: '500', fontVariant: ['tabular-nums'] },
  foot: { flex: 1, flexDirection: 'row', alignItems: 'flex-end', gap: 12 },
  bills: { flex: 1, minWidth: 0 },
  bill: { flexDirection: 'row', alignItems: 'baseline', gap: 8 },
  due: { fontSize: 17, lineHeight: 23, fontWeight: '700', fontVariant: ['tabular-nums'] },
  note: { fontSize: 15, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  guest: { flexShrink: 1, fontSize: 14, lineHeight: 19 },
});

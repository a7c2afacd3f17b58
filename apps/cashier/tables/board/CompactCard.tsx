/*
 * Draws one table as a small card. The status decides word, colours and ground, and the number of
 * bills decides what stands below: guests with their sum, or a note about the place. A press on
 * the body picks the table; a long press or the corner button asks for more. The card is memoized,
 * so the caller should pass finished texts and numbers, and callbacks that stay the same between
 * renders.
 */
import type { FloorTable } from '@meradin/wire/tables/tables';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { StatusLabel } from '../../kit/settings/StatusLabel';
import { Rupiah } from '../../kit/text/Rupiah';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { reservedTime } from '../states/bookingNote';
import { type PickerStatus, pickerStatusLook } from '../states/pickerStatus';
import { bookingTint, tableStatusKey } from '../states/statusLook';
import type { tableElapsedTone } from '../states/tableElapsedTone';
import { tableNeedsCleaning } from '../states/tableStatus';
import { YieldingName } from '../YieldingName';
import { PlaceNote } from './PlaceNote';

/** Who sits at a table. */
export interface Sitting {
  /**
   * With 0 the card shows PlaceNote and leaves out the sum, name and time.
   */
  bills: number;
  /** On all of them. */
  due: number;
  /**
   * Shown for a single bill. With several their number takes its place, though the label of the
   * card still reads the name out.
   */
  name: string;
  /**
   * A finished text and not a timestamp, so the memoized card isn't drawn again until the wording
   * changes.
   */
  since: string;
  tone: ReturnType<typeof tableElapsedTone>;
}

interface CompactCardProps extends Sitting {
  table: FloorTable;
  status: PickerStatus;
  /** Who had reserved it has come. */
  isSeated: boolean;
  /** The order before the cashier belongs there. */
  isCurrent: boolean;
  /**
   * Takes the id, so that one function can serve all cards; a new closure for each card would
   * defeat the memo.
   */
  onPick: (tableId: string) => void;
  onMore: (tableId: string) => void;
}

/** A table as it looks from the counter: free, or whose, for how long and for how much. */
export const CompactCard = memo(function CompactCard(props: CompactCardProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { table, status, bills, due } = props;
  const { code } = table;
  const { key, tone } = pickerStatusLook(status, props.isSeated, theme.dark);
  const word = t(key);
  // The table of the current order is never drawn as empty, even with the status 'kosong': it
  // keeps its ground and shadow and gets the chosen border.
  const isEmpty = status === 'kosong' && !props.isCurrent;
  // Guests may sit at a table that still needs cleaning. The status word doesn't tell that, so the
  // broom and the label add it.
  const isUncleared = bills > 0 && tableNeedsCleaning(table);
  // Others have it reserved for soon.
  const expected = props.isSeated ? '' : reservedTime(table, clockNow(), locale);
  // Mutes the code of a table that is dirty or out of use.
  const isResting = status === 'dirty' || status === 'rusak';
  const about = [styles.about, { color: theme.textMuted }];
  const ground = isEmpty ? undefined : theme.surface;
  // The corner button is a sibling laid over the body, not a child, so its press is separate from
  // picking the table. The border is there in both cases, transparent or coloured, so a card
  // doesn't change size when it becomes the current one.
  return (
    <View
      style={[
        styles.tile,
        {
          backgroundColor: status === 'booking' ? bookingTint(theme.dark) : ground,
          boxShadow: isEmpty ? undefined : theme.liftShadow,
          borderColor: props.isCurrent ? theme.chosen : 'transparent',
        },
      ]}
    >
      {/* An empty place looks empty. */}
      {isEmpty && <View style={[styles.pale, { backgroundColor: theme.surface }]} />}
      <Press
        testID={`table-card-${code}`}
        label={[
          `${code} ${word}`,
          isUncleared && t(tableStatusKey('dirty')),
          bills > 0 && fmtIDR(due),
          props.name,
        ]
          .filter(Boolean)
          .join(', ')}
        selected={props.isCurrent}
        onPress={() => props.onPick(table.id)}
        onLongPress={() => props.onMore(table.id)}
        style={styles.body}
      >
        <View style={styles.head}>
          <Text numberOfLines={1} style={[styles.code, isResting && { color: theme.textMuted }]}>
            {code}
          </Text>
          {/* Beside the code, where it makes no card higher than its neighbours. */}
          {isUncleared && (
            <View testID={`table-cleaning-${code}`}>
              <I.Broom size={18} color={theme.textMuted} />
            </View>
          )}
        </View>
        <StatusLabel testID={`table-status-${code}`} label={word} dot={tone.dot} color={tone.word} />
        {bills > 0 ? (
          <Guests {...props} expected={expected} />
        ) : (
          <PlaceNote
            table={table}
            status={status}
            style={about}
            otherwise={
              table.seats ? <Text style={about}>{t('tables.seatsTpl', { n: table.seats })}</Text> : null
            }
          />
        )}
      </Press>
      <Press
        label={t('tables.moreTpl', { code })}
        testID={`table-more-${code}`}
        onPress={() => props.onMore(table.id)}
        style={styles.more}
      >
        <I.More size={18} color={theme.textMuted} />
      </Press>
    </View>
  );
});

/**
 * Returns a fragment, so its lines are direct children of the card's body; the gap there and the
 * auto margin of the sum depend on that. An empty expected means no reservation to warn of.
 */
function Guests({ bills, due, name, since, tone, expected }: Sitting & { expected: string }) {
  const t = useT();
  const theme = useThemeOnly();
  // One ink for each tone of tableElapsedTone; it colours the time and not the name.
  const inks = { muted: theme.textMuted, gold: theme.tonesGold.fg, rose: theme.tonesRose.fg };
  return (
    <>
      <YieldingName
        name={bills > 1 ? t('tables.card.billsTpl', { n: bills }) : name}
        trail={since}
        style={[styles.about, { color: theme.textMuted }]}
        trailStyle={{ color: inks[tone] }}
      />
      {expected !== '' && (
        <Text style={[styles.about, { color: theme.tonesGold.fg }]}>
          {t('booking.expectedTpl', { time: expected })}
        </Text>
      )}
      <Rupiah amount={due} style={styles.due} />
    </>
  );
}

/**
 * The corner button is 44 wide. The body's padding of 12 and the head's 32 add up to that, so a
 * long code ends before it. The pale layer reaches 2 beyond the inside of the tile to cover the
 * border as well. The auto margin pushes the sum to the bottom, which lines up the sums of cards
 * of equal height.
 */
const styles = StyleSheet.create({
  tile: { flex: 1, minHeight: 124, borderRadius: 16, borderWidth: 2 },
  pale: { position: 'absolute', top: -2, right: -2, bottom: -2, left: -2, borderRadius: 16, opacity: 0.5 },
  body: { flex: 1, gap: 2, paddingVertical: 10, paddingHorizontal: 12, borderRadius: 14 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingRight: 32 },
  code: { flexShrink: 1, fontSize: 22, lineHeight: 28, fontWeight: '700' },
  about: { fontSize: 13, lineHeight: 18, fontWeight: '500', fontVariant: ['tabular-nums'] },
  due: { marginTop: 'auto', fontSize: 16, lineHeight: 20, fontWeight: '700' },
  more: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
});

/*
 * Draws the choice of playing time as tiles, each with its price and the moment the game would
 * end. For every duration the code works out the end, checks it against the next booking, asks for
 * an estimate where one makes sense, and picks the line of text that matters most. It holds no
 * state: the chosen duration comes in as `minutes` and a press goes out through `onChange`. A
 * clash with a booking takes away the price and changes the text and its colour, but the tile can
 * still be pressed.
 */
import type { RentalConfig } from '@meradin/domain/rental/config';
import type { RentalVariantPrice } from '@meradin/domain/rental/session/terms';
import type { RentalKuotaLot } from '@meradin/domain/rental/types';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { fmtNum } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { minutesBefore } from './closing';
import { startEstimate } from './startEstimate';
import { runsInto } from './timePlan';

/**
 * In minutes. 0 stands for open play without a fixed end, so code that uses these values has to
 * treat it apart from the others.
 */
const DURATIONS = [60, 120, 180, 0];
/**
 * The estimates here are for plain time with no package, so there are no dish prices to hand over.
 */
const NO_DISHES: Record<string, RentalVariantPrice> = {};

/** How long the guests want to play, with what they ask next: how much, and until when. */
export function DurationTiles(props: {
  config: RentalConfig;
  tableId: string;
  nowSec: number;
  isMember: boolean;
  kuota: RentalKuotaLot[];
  /** When the next guests want the unit; null where nobody has booked it. */
  bookedAt: number | null;
  /** When closing time ends the game; null where guests may play on. */
  closing: number | null;
  clock: (second: number) => string;
  minutes: number;
  onChange: (minutes: number) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { config, tableId, nowSec, isMember, kuota, bookedAt, closing, clock } = props;
  return (
    <View role="radiogroup" style={styles.tiles}>
      {DURATIONS.map((minutes) => {
        const isChosen = minutes === props.minutes;
        // For open play this equals `nowSec` and means nothing as an end, which is why the
        // conditions below test `minutes` before they rely on it.
        const end = nowSec + minutes * 60;
        // Open play clashes with any booking, however far off, because it has no end that could
        // come before it.
        const clashes = bookedAt !== null && (minutes === 0 || runsInto(end, bookedAt));
        // Nobody pays for hours that others have booked.
        const estimate =
          minutes > 0 &&
          !clashes &&
          startEstimate({
            config,
            tableId,
            nowSec,
            isMember,
            kuota,
            minutes: minutesBefore(closing, nowSec, minutes),
            packageId: null,
            prices: NO_DISHES,
          });
        // Whole hours for the label: 120 minutes become 2.
        const name = minutes > 0 ? t('rental.hoursTpl', { n: minutes / 60 }) : t('rental.start.free');
        // The order decides which limit is named: a booking comes before closing time, and closing
        // time before the plain end. Without a booking, with `nowSec` 36000 and `closing` 41400,
        // the 120 minute tile would end at 43200 and so names 41400, while the 60 minute tile ends
        // at 39600 and names that.
        const about = clashes
          ? t('rental.start.bookedFromTpl', { time: clock(bookedAt) })
          : closing !== null && (minutes === 0 || end > closing)
            ? t('rental.start.untilClosingTpl', { time: clock(closing) })
            : minutes > 0
              ? t('rental.start.untilTpl', { time: clock(end) })
              : t('rental.start.untilStopped');
        // Stays empty for open play and for clashes; the filter in the label then drops it, so a
        // screen reader gets no stray comma.
        const price = estimate ? fmtNum(estimate.total) : '';
        return (
          <View key={minutes} style={styles.place}>
            <Press
              label={[name, price, about].filter(Boolean).join(', ')}
              selected={isChosen}
              onPress={() => props.onChange(minutes)}
              style={[
                styles.tile,
                {
                  borderColor: isChosen ? theme.chosen : theme.chipBorder,
                  backgroundColor: isChosen ? theme.chip : undefined,
                },
              ]}
            >
              <View style={styles.head}>
                <Text style={styles.name}>{name}</Text>
                <Text style={styles.price}>{price}</Text>
              </View>
              <Text
                numberOfLines={1}
                style={[styles.about, { color: clashes ? theme.tonesGold.fg : theme.textMuted }]}
              >
                {about}
              </Text>
            </Press>
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', margin: -4 },
  place: { width: '50%', padding: 4 },
  tile: {
    minHeight: 68,
    justifyContent: 'center',
    gap: 2,
    paddingVertical: 8,
    paddingHorizontal: 12,
    borderRadius: 14,
    borderWidth: 2,
  },
  head: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', gap: 8 },
  name: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
  price: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  about: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
});

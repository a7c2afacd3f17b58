import { isPriced } from '@meradin/domain/rental/clock/priceWindow';
import type { RentalPriceWindow } from '@meradin/domain/rental/types';
import { useRef, useState } from 'react';
import {
  type GestureResponderEvent,
  type LayoutChangeEvent,
  ScrollView,
  StyleSheet,
  View,
} from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtNum } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { hm } from '../tariff/tariffText';
import { tarifTone } from './tarifTone';
import { type Band, bandsOf, type Cell, HOLIDAY_ROW, strokeRange } from './weekGrid';

const ROWS = [0, 1, 2, 3, 4, 5, 6, HOLIDAY_ROW];
const ROW_H = 46;
const LEAST_HOUR_W = 40;
const NAME_W = 56;
/** Narrower ones have room for the price only. */
const NAMED_FROM = 76;

export interface RentalWeekGridProps {
  windows: readonly RentalPriceWindow[];
  /** In the order in which they are shown. */
  hours: readonly number[];
  /** The tariffs in the order of their colours. */
  names: readonly string[];
  /** While given, a finger paints instead of scrolling. */
  onPaint: ((range: ReturnType<typeof strokeRange>) => void) | null;
  onBand: (name: string) => void;
  /** Comes into view first where there is no room for all. */
  firstHour: number;
}

/** The week as a picture: a row for each day, an hour a column, a colour for each tariff. */
export function RentalWeekGrid({ windows, hours, names, onPaint, onBand, firstHour }: RentalWeekGridProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const [width, setWidth] = useState(0);
  const hourWidth = Math.max(LEAST_HOUR_W, Math.floor((width - NAME_W) / hours.length));
  const scroll = useRef<ScrollView>(null);
  /** How far the hours are scrolled: a band's name stays in view as long as the band does. */
  const [scrolled, setScrolled] = useState(0);
  const x = Math.max(0, hours.indexOf(firstHour)) * hourWidth;
  const nameOf = (row: number) =>
    row === HOLIDAY_ROW ? t('rental.grid.holiday') : t(`rental.cfg.day.${row + 1}`);
  return (
    <View
      style={styles.grid}
      onLayout={({ nativeEvent }: LayoutChangeEvent) => setWidth(nativeEvent.layout.width)}
    >
      <View style={styles.names}>
        <View style={styles.head} />
        {ROWS.map((row) => (
          <View key={row} style={styles.row}>
            <Text style={styles.day}>{nameOf(row)}</Text>
          </View>
        ))}
      </View>
      {width > 0 && (
        <ScrollView
          ref={scroll}
          horizontal
          scrollEnabled={!onPaint}
          scrollEventThrottle={60}
          onScroll={({ nativeEvent }) => setScrolled(nativeEvent.contentOffset.x)}
          showsHorizontalScrollIndicator={false}
          onLayout={() => scroll.current?.scrollTo({ x, animated: false })}
        >
          <View>
            <View style={[styles.head, styles.hours]}>
              {hours.map((hour) => (
                <MutedText key={hour} style={[styles.hour, { width: hourWidth }]}>
                  {hm(hour * 60, locale).slice(0, 2)}
                </MutedText>
              ))}
            </View>
            {ROWS.map((row) => (
              <View key={row} style={styles.row}>
                {bandsOf(windows, row, hours).map((band) => (
                  <BandView
                    key={band.at}
                    band={band}
                    day={nameOf(row)}
                    width={band.span * hourWidth}
                    hidden={Math.max(0, scrolled - band.at * hourWidth)}
                    tone={tarifTone(theme, names.indexOf(band.owner?.name ?? ''))}
                    isHoliday={row === HOLIDAY_ROW}
                    onBand={onBand}
                  />
                ))}
              </View>
            ))}
            {onPaint && <StrokeLayer hours={hours} hourWidth={hourWidth} onPaint={onPaint} />}
          </View>
        </ScrollView>
      )}
    </View>
  );
}

function BandView(props: {
  band: Band;
  day: string;
  width: number;
  /** What of it lies before the left edge. */
  hidden: number;
  tone: ReturnType<typeof tarifTone>;
  isHoliday: boolean;
  onBand: (name: string) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { owner } = props.band;
  const width = props.width - 2;
  const inset = { paddingLeft: 6 + Math.max(0, Math.min(props.hidden, width - NAMED_FROM)) };
  if (!owner) {
    return (
      <View
        style={[
          styles.band,
          inset,
          { width },
          !props.isHoliday && { backgroundColor: theme.tonesRose.bg, borderColor: theme.tonesRose.border },
          !props.isHoliday && styles.gap,
        ]}
      >
        <Text
          numberOfLines={1}
          style={[styles.name, { color: props.isHoliday ? theme.textMuted : theme.tonesRose.fg }]}
        >
          {t(props.isHoliday ? 'rental.grid.followsWeekday' : 'rental.grid.gapCell')}
        </Text>
      </View>
    );
  }
  const priced = isPriced(owner);
  const name = priced ? owner.name : t('rental.tarif.closed');
  const price = fmtNum(owner.price_per_hour);
  const colours = priced ? props.tone : { bg: theme.chip, fg: theme.textMuted };
  return (
    <Press
      label={`${props.day}: ${name}${priced ? ` ${price}` : ''}`}
      onPress={() => props.onBand(owner.name)}
      style={[styles.band, inset, { width, backgroundColor: colours.bg }]}
    >
      {(width >= NAMED_FROM || !priced) && (
        <Text numberOfLines={1} style={[styles.name, { color: colours.fg }]}>
          {name}
        </Text>
      )}
      {priced && (
        <Text numberOfLines={1} style={[styles.price, { color: colours.fg }]}>
          {width >= NAMED_FROM ? price : `${Math.round(owner.price_per_hour / 1000)}`}
        </Text>
      )}
    </Press>
  );
}

/** Lies over the week while a tariff is painted. */
function StrokeLayer(props: {
  hours: readonly number[];
  hourWidth: number;
  onPaint: NonNullable<RentalWeekGridProps['onPaint']>;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { hours, hourWidth } = props;
  const [stroke, setStroke] = useState<{ from: Cell; to: Cell } | null>(null);
  const begun = useRef<{ cell: Cell; x: number; y: number } | null>(null);
  const within = (value: number, count: number) => Math.min(count - 1, Math.max(0, value));
  const cellAt = (x: number, y: number): Cell => ({
    row: within(Math.floor(y / ROW_H), ROWS.length),
    at: within(Math.floor(x / hourWidth), hours.length),
  });
  const begin = ({ nativeEvent: { locationX, locationY, pageX, pageY } }: GestureResponderEvent) => {
    const cell = cellAt(locationX, locationY);
    begun.current = { cell, x: pageX - locationX, y: pageY - locationY };
    setStroke({ from: cell, to: cell });
  };
  const reach = ({ nativeEvent: { pageX, pageY } }: GestureResponderEvent) => {
    const start = begun.current;
    if (start) setStroke({ from: start.cell, to: cellAt(pageX - start.x, pageY - start.y) });
  };
  const end = () => {
    begun.current = null;
    if (stroke) props.onPaint(strokeRange(stroke.from, stroke.to, hours));
    setStroke(null);
  };
  const box = stroke && {
    left: Math.min(stroke.from.at, stroke.to.at) * hourWidth,
    top: Math.min(stroke.from.row, stroke.to.row) * ROW_H,
    width: (Math.abs(stroke.from.at - stroke.to.at) + 1) * hourWidth - 2,
    height: (Math.abs(stroke.from.row - stroke.to.row) + 1) * ROW_H - 2,
  };
  return (
    <View
      aria-label={t('rental.grid.paintHint')}
      style={styles.layer}
      onStartShouldSetResponder={() => true}
      onResponderTerminationRequest={() => false}
      onResponderGrant={begin}
      onResponderMove={reach}
      onResponderRelease={end}
      onResponderTerminate={() => {
        begun.current = null;
        setStroke(null);
      }}
    >
      {box && <View pointerEvents="none" style={[styles.stroke, box, { borderColor: theme.text }]} />}
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', paddingVertical: 12 },
  names: { width: NAME_W },
  head: { height: 28 },
  hours: { flexDirection: 'row' },
  hour: { fontSize: 12, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  row: { height: ROW_H, flexDirection: 'row', alignItems: 'center' },
  day: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  band: {
    height: ROW_H - 4,
    marginRight: 2,
    justifyContent: 'center',
    paddingRight: 6,
    borderRadius: 8,
  },
  gap: { borderWidth: 1, borderStyle: 'dashed' },
  name: { fontSize: 12, lineHeight: 16, fontWeight: '600' },
  price: { fontSize: 13, lineHeight: 16, fontWeight: '700', fontVariant: ['tabular-nums'] },
  layer: { position: 'absolute', left: 0, right: 0, top: 28, bottom: 0, userSelect: 'none' },
  stroke: { position: 'absolute', borderWidth: 2, borderRadius: 8 },
});

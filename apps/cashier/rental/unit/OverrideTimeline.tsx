/*
 * Draws two bars above a shared time scale: the current and added time in the first, the booking
 * and any overlap in the second. Spans and ticks arrive as fractions of the whole line and are
 * turned into percentages here, so the drawing fits any width. The picture is hidden from screen
 * readers.
 */
import { StyleSheet, View } from 'react-native';
import { MutedText, SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { ExtendOverrideTimeline, Span } from './extendOverrideTimeline';

/**
 * Takes a fraction, not a percentage: 0.25 gives "25%".
 */
const pct = (part: number) => `${part * 100}%` as const;
/**
 * The width is the length of the span, not its end: from 0.25 to 0.75 gives left 25% and width
 * 50%.
 */
const placeOf = ({ from, to }: Span) => ({ left: pct(from), width: pct(to - from) });
/** Times that stand closer than this can't be read beside each other. */
const TICK_ROOM = 0.15;

/** Above who plays, below who has booked, and where the two meet. */
export function OverrideTimeline(props: {
  line: ExtendOverrideTimeline;
  clock: (at: number) => string;
  names: [plays: string, booked: string];
}) {
  const theme = useThemeOnly();
  const { line, clock, names } = props;
  // Bars are keyed by colour, so two bars in one row need different colours. Later ones are
  // painted over earlier ones, which is why the overlap comes after the booking.
  const row = (name: string, bars: { span: Span; color: string }[]) => (
    <View style={styles.row}>
      <SubText numberOfLines={1} style={styles.name}>
        {name}
      </SubText>
      <View style={[styles.track, { backgroundColor: theme.frameBg }]}>
        {bars.map(({ span, color }) => (
          <View key={color} style={[styles.bar, placeOf(span), { backgroundColor: color }]} />
        ))}
      </View>
    </View>
  );
  // Starts below any position so that the first tick is kept.
  let last = Number.NEGATIVE_INFINITY;
  // Room is measured from the last tick kept, not the last one seen: of 0, 0.1 and 0.2, the middle
  // one goes and 0.2 stays. This relies on ticks in ascending order, as one that lies further left
  // than the last kept is dropped.
  const ticks = line.ticks.filter(({ pct: at }) => {
    if (at - last < TICK_ROOM) return false;
    last = at;
    return true;
  });
  return (
    <View aria-hidden style={styles.line}>
      {row(names[0], [
        { span: line.current, color: theme.textMuted },
        { span: line.added, color: theme.brand },
      ])}
      {row(names[1], [
        { span: line.booking, color: theme.tonesViolet.fg },
        ...(line.overlap ? [{ span: line.overlap, color: theme.tonesRose.fg }] : []),
      ])}
      <View style={styles.ticks}>
        {ticks.map(({ at, pct: left }) => (
          <MutedText key={at} style={[styles.tick, { left: pct(left) }]}>
            {clock(at)}
          </MutedText>
        ))}
      </View>
    </View>
  );
}

/**
 * Width of the name column. The ticks are indented by this plus the row's gap of 8, so 96 in all,
 * to start where the bars do; a change to that gap has to be made in both places.
 */
const NAME = 88;

const styles = StyleSheet.create({
  line: { gap: 6, paddingVertical: 4 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { width: NAME, fontSize: 13, lineHeight: 18, fontWeight: '600' },
  track: { flex: 1, height: 20, borderRadius: 6, overflow: 'hidden' },
  bar: { position: 'absolute', top: 0, bottom: 0 },
  ticks: { height: 18, marginLeft: NAME + 8 },
  tick: { position: 'absolute', fontSize: 12, lineHeight: 18, fontVariant: ['tabular-nums'] },
});

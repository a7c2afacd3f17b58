/*
 * Draws the summary of a report: a large figure, an optional note, the lines that explain it, and
 * whatever children follow. Numbers are formatted as money, while strings appear as they are, so a
 * caller with a percentage or a count passes finished text. `SumHint` and `SumNote` are small
 * pieces for callers to place around the figure. Lines and notes share `MayLead`, which makes them
 * pressable only when they are given a handler.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { fmtColumn } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useRoom } from '../../kit/useRoom';
import { FittedAmount } from '../../payment/FittedAmount';
import type { ReportTerm } from '../terms/reportTerms';
import { TermHint } from '../terms/TermHint';

/**
 * The union at the end lets the compiler refuse a line with both `term` and `onPress`. A line may
 * also have neither.
 */
export type SumLine = {
  label: string;
  /** Money, or a text of its own. */
  value: number | string;
  /** What those above come to. */
  isTotal?: boolean;
  /** Somebody has to look into it. */
  isAmiss?: boolean;
  /** A word is explained, or a line leads on: one button can't lie in another. */
} & ({ term?: ReportTerm; onPress?: undefined } | { term?: undefined; onPress?: (() => void) | undefined });

/** One loud figure, and how it comes about. */
export function ReportSum(props: {
  label: string;
  term?: ReportTerm;
  value: number | string;
  /** Right below the figure. */
  note?: ReactNode;
  /**
   * The labels serve as React keys, so no two lines of one sum may share a label. An empty list
   * draws no block, which also spares the gap it would take.
   */
  lines?: readonly SumLine[];
  children?: ReactNode;
}) {
  const theme = useThemeOnly();
  // `place` goes on the outer View and `room` to `FittedAmount`, so the two belong together: the
  // figure is fitted to the space of this block, not to the window.
  const { room, place } = useRoom(300);
  const { value } = props;
  return (
    <View {...place} testID="report-sum" style={styles.sum}>
      <View>
        <View style={styles.name}>
          <SubText style={styles.label}>{props.label}</SubText>
          {props.term && <TermHint term={props.term} />}
        </View>
        {typeof value === 'number' ? (
          <FittedAmount amount={value} size={52} lineHeight={62} room={room} symbolColor={theme.textMuted} />
        ) : (
          <Text style={styles.text}>{value}</Text>
        )}
        {props.note}
      </View>
      {props.lines && props.lines.length > 0 && (
        <View>
          {props.lines.map((line) => (
            <Line key={line.label} {...line} />
          ))}
        </View>
      )}
      {props.children}
    </View>
  );
}

/**
 * `isTotal` sets the line off by a rule, stronger type and the main text colour. `isAmiss` colours
 * only the value, so the label keeps its ink, and both can hold at once.
 */
function Line({ label, value, term, isTotal, isAmiss, onPress }: SumLine) {
  const theme = useThemeOnly();
  const ink = isTotal ? theme.text : theme.textSub;
  return (
    <MayLead
      onPress={onPress}
      style={[styles.line, isTotal && [styles.total, { borderColor: theme.rowRule }]]}
    >
      <Text style={[styles.lineLabel, isTotal && styles.strong, { color: ink }]}>{label}</Text>
      {term && <TermHint term={term} />}
      <View style={styles.end}>
        <Text style={[styles.value, isTotal && styles.strong, isAmiss && { color: theme.tonesRose.fg }]}>
          {typeof value === 'number' ? fmtColumn(value) : value}
        </Text>
        {onPress && <I.Chevron size={16} color={theme.textMuted} />}
      </View>
    </MayLead>
  );
}

/** Right below the loud figure: what it lacks. */
export function SumHint({ text }: { text: string }) {
  // Shares the label style of the sum, so the text above the figure and the one below it stay the
  // same size.
  return <MutedText style={styles.label}>{text}</MutedText>;
}

/** Something that changes how the figures read. */
export function SumNote(props: { title: string; text?: string; onPress?: (() => void) | undefined }) {
  // The gold tone colours background, texts and chevron alike. The hint is passed in any case, but
  // `MayLead` uses it only when there is a handler.
  const { tonesGold: tone } = useThemeOnly();
  const t = useT();
  return (
    <MayLead
      hint={t('reports.open')}
      onPress={props.onPress}
      style={[styles.note, { backgroundColor: tone.bg }]}
    >
      <View style={styles.noteTexts}>
        <Text style={[styles.noteTitle, { color: tone.fg }]}>{props.title}</Text>
        {props.text && <Text style={[styles.noteText, { color: tone.fg }]}>{props.text}</Text>}
      </View>
      {props.onPress && <I.Chevron size={18} color={tone.fg} />}
    </MayLead>
  );
}

/** A button only where it leads somewhere. */
function MayLead({
  onPress,
  hint,
  ...props
}: {
  /**
   * Not optional, though it may be undefined: each use has to say whether it leads somewhere, and
   * can't forget it silently.
   */
  onPress: (() => void) | undefined;
  hint?: string;
  style: StyleProp<ViewStyle>;
  children: ReactNode;
}) {
  // `hint` and `onPress` are taken out of the props first, so the plain View never receives them.
  // Without a hint the spread adds nothing, and Press gets no `hint` prop at all rather than an
  // undefined one.
  return onPress ? <Press {...props} {...(hint && { hint })} onPress={onPress} /> : <View {...props} />;
}

/**
 * `end` grows to fill the line, which pushes the values to the right edge, and `tabular-nums`
 * gives all digits one width, so amounts below each other line up.
 */
const styles = StyleSheet.create({
  sum: { gap: 14 },
  name: { flexDirection: 'row', alignItems: 'center', minHeight: 24 },
  label: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  text: { fontSize: 30, lineHeight: 40, fontWeight: '800' },
  line: { flexDirection: 'row', alignItems: 'center', minHeight: 36 },
  total: { minHeight: 48, marginTop: 4, borderTopWidth: 1 },
  lineLabel: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '500' },
  end: {
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 4,
    paddingLeft: 12,
  },
  value: { fontSize: 15, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  strong: { fontWeight: '700' },
  note: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingVertical: 10,
    paddingHorizontal: 16,
    borderRadius: 14,
  },
  noteTexts: { flex: 1 },
  noteTitle: { fontSize: 14, lineHeight: 20, fontWeight: '700' },
  noteText: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
});

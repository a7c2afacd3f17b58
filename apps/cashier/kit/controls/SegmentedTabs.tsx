/*
 * Draws a tab list out of Segment and SegmentTrack, with a count or a note behind each label. The
 * open tab is whichever id equals `value`; a press hands the id to `onChange`, and the marking
 * moves once the caller passes the new value back. The same map step also picks how the tabs share
 * the width.
 */
import { StyleSheet, View } from 'react-native';
import type { IconComponent } from '../icons/I';
import { MutedText, Text } from '../text/Text';
import type { CashierTheme } from '../theme/cashierTheme';
import { useThemeOnly } from '../theme/useTheme';
import { isWord, Segment, SegmentTrack } from './Segment';

export interface TabSegment<Id extends string> {
  /**
   * Also the React key, so it has to be unique within one row of tabs.
   */
  id: Id;
  label: string;
  icon?: IconComponent;
  /**
   * 0 is drawn as well, and only undefined leaves the badge out. With a count present the note is
   * not shown.
   */
  count?: number;
  /** A few quieter words after the label. */
  note?: string;
  testID?: string;
}

export const segmentCountColours = (theme: CashierTheme, selected: boolean) =>
  selected
    ? { background: theme.text, ink: theme.dark ? theme.modalSolid : theme.surface }
    : { background: theme.chipBorder, ink: theme.textSub };

/** Tabs of which one is open. */
export function SegmentedTabs<Id extends string>(props: {
  segments: readonly TabSegment<Id>[];
  /** Null: none of them. */
  value: Id | null;
  /**
   * Called for the tab that is already open, too.
   */
  onChange: (id: Id) => void;
  /** Spans its container; the tabs share the width, equally or so that the short ones leave room to the long ones. */
  fullWidth?: boolean | 'byLabel';
  /**
   * When left out, Segment falls back to SEGMENT_HEIGHT.
   */
  pillHeight?: number;
}) {
  // Without `fullWidth` the track is centred at its own width. With `true`, up to three tabs get
  // equal shares; from four on they are sized by their labels, as with 'byLabel'. There a one-word
  // label keeps its width, because `whole` comes later in the list and overrides the shrinking of
  // `byLabel`, while labels with a space give way and wrap.
  return (
    <SegmentTrack role="tablist" style={!props.fullWidth && styles.centred}>
      {props.segments.map(({ id, count, note, ...segment }) => {
        const selected = id === props.value;
        return (
          <Segment
            key={id}
            {...segment}
            role="tab"
            selected={selected}
            height={props.pillHeight}
            onPress={() => props.onChange(id)}
            trailing={
              count !== undefined ? (
                <CountBadge count={count} selected={selected} />
              ) : (
                note && <Note text={note} />
              )
            }
            style={
              props.fullWidth &&
              (props.fullWidth === 'byLabel' || props.segments.length > 3
                ? [styles.byLabel, isWord(segment.label) && styles.whole]
                : styles.share)
            }
          />
        );
      })}
    </SegmentTrack>
  );
}

function Note({ text }: { text: string }) {
  return <MutedText style={styles.note}>{text}</MutedText>;
}

/**
 * One digit sits in a circle of 20; longer numbers widen it to a pill.
 */
function CountBadge({ count, selected }: { count: number; selected: boolean }) {
  const { background, ink } = segmentCountColours(useThemeOnly(), selected);
  return (
    <View style={[styles.badge, { backgroundColor: background }]}>
      <Text style={[styles.count, { color: ink }]}>{count}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  centred: { alignSelf: 'center' },
  share: { flex: 1, paddingHorizontal: 8 },
  // Not `flex: 1`, by which Android's layout begins at no width at all.
  byLabel: { flexGrow: 1, flexShrink: 1, paddingHorizontal: 4 },
  whole: { flexShrink: 0 },
  note: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  badge: { minWidth: 20, height: 20, borderRadius: 10, paddingHorizontal: 6, justifyContent: 'center' },
  count: { fontSize: 12, lineHeight: 16, fontWeight: '700', textAlign: 'center' },
});

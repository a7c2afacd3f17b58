import { type ReactNode, useEffect, useRef, useState } from 'react';
import { type LayoutChangeEvent, ScrollView, StyleSheet, View } from 'react-native';
import { cardTops, dealLanes, keepLanes, LANE_GAP, type Lanes } from './lanes';

export interface BoardEntry {
  key: string;
  /** Until it has been drawn. */
  guessedHeight: number;
  /**
   * Makes the card anew only when something of it has changed. `visible`: so much of its height is in sight, of a card
   * that the board's edge cuts.
   */
  draw: (height: number, visible: number | undefined) => ReactNode;
}

const PADDING = 12;
/** Below the last dish there is room, which nobody misses. */
const CUT_FROM = 24;

interface BoardLanesProps {
  entries: readonly BoardEntry[];
  count: number;
  /** Another one deals all cards anew. */
  dealtFor: string;
  margin: number;
  /** Scrolls to a card, or to its end; a new object does it again. */
  target: { key: string; isEnd?: boolean } | null;
  onBelow: (keys: readonly string[]) => void;
  /** Cards have moved. */
  onShift: () => void;
}

export function BoardLanes(props: BoardLanesProps) {
  const { entries, count, margin } = props;
  const scroller = useRef<ScrollView>(null);
  const heights = useRef(new Map<string, number>());
  const touchedAt = useRef(0);
  const [view, setView] = useState({ height: 0, top: 0 });
  const [, measured] = useState(0);
  const byKey = new Map(entries.map((entry) => [entry.key, entry]));
  const heightOf = (key: string) => heights.current.get(key) ?? byKey.get(key)?.guessedHeight ?? 0;

  const kept = useRef<{ lanes: Lanes; dealtFor: string }>({ lanes: [], dealtFor: '' });
  const keys = entries.map(({ key }) => key);
  const dealtFor = `${count} ${props.dealtFor}`;
  const before = kept.current;
  const lanes =
    before.dealtFor === dealtFor
      ? keepLanes(before.lanes, keys, {
          heightOf,
          viewHeight: view.height || Number.POSITIVE_INFINITY,
          sinceTouchMs: Date.now() - touchedAt.current,
        })
      : dealLanes(keys, count, heightOf);

  useEffect(() => {
    const { lanes: old } = kept.current;
    kept.current = { lanes, dealtFor };
    if (old !== lanes && old.flat().some((key, at) => lanes.flat()[at] !== key)) {
      props.onShift();
    }
  });

  const tops = cardTops(lanes, heightOf);
  const edge = view.top + view.height - 60;
  const below = view.height > 0 ? keys.filter((key) => tops.get(key)! > edge) : [];
  const belowText = below.join();
  const { onBelow, target } = props;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the list is another one at each drawing
  useEffect(() => onBelow(below), [belowText]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another station begins with its oldest order
  useEffect(() => scroller.current?.scrollTo({ y: 0, animated: false }), [props.dealtFor]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each wish, not whenever cards move
  useEffect(() => {
    if (!target) return;
    const top = tops.get(target.key) ?? 0;
    const y = target.isEnd ? top + heightOf(target.key) + 2 * PADDING - view.height : top - 4;
    scroller.current?.scrollTo({ y: Math.max(0, y), animated: true });
  }, [target]);

  const visibleOf = (key: string) => {
    // The button for the rest would hide the table of a card that is counted as below.
    if (view.height <= 0 || below.includes(key)) return undefined;
    const visible = view.top + view.height - PADDING - (tops.get(key) ?? 0);
    return visible < heightOf(key) - CUT_FROM ? visible : undefined;
  };

  const measure = (key: string) => (event: LayoutChangeEvent) => {
    const { height } = event.nativeEvent.layout;
    if (Math.abs((heights.current.get(key) ?? 0) - height) < 1) return;
    heights.current.set(key, height);
    measured((times) => times + 1);
  };
  return (
    <ScrollView
      ref={scroller}
      onLayout={({ nativeEvent }) => setView((now) => ({ ...now, height: nativeEvent.layout.height }))}
      onScroll={({ nativeEvent }) => {
        const top = Math.round(nativeEvent.contentOffset.y / 24) * 24;
        setView((now) => (now.top === top ? now : { ...now, top }));
      }}
      scrollEventThrottle={100}
      onTouchStart={() => {
        touchedAt.current = Date.now();
      }}
      contentContainerStyle={[styles.board, { paddingHorizontal: margin }]}
    >
      {lanes.map((lane, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: lanes are places, not things
        <View key={at} style={styles.lane}>
          {lane.map((key) => (
            <View key={key} onLayout={measure(key)}>
              {byKey.get(key)?.draw(heightOf(key), visibleOf(key))}
            </View>
          ))}
        </View>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  board: { flexDirection: 'row', gap: LANE_GAP, paddingVertical: PADDING },
  lane: { flex: 1, minWidth: 0, gap: LANE_GAP },
});

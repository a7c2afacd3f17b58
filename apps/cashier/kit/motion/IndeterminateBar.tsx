/*
 * Draws a track with a segment that sweeps across it without end. The outer view measures itself,
 * and the segment is mounted once that width is known, since its size and path are derived from
 * it.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { AnimatedView } from '../../platform/animated';
import { sweepLoop } from './keyframes';
import { useLoop } from './useLoop';

const SWEEP_MS = 1150;
const slid = (translateX: number) => ({ transform: [{ translateX }] });

/** Something is on its way, nobody knows how long it takes. */
export function IndeterminateBar({ color, track }: { color: string; track: string }) {
  const [width, setWidth] = useState(0);
  const t = useT();
  return (
    <View
      role="progressbar"
      aria-label={t('load.loadingA11y')}
      onLayout={(event) => setWidth(event.nativeEvent.layout.width)}
      style={[styles.bar, styles.track, { backgroundColor: track }]}
    >
      {width > 0 && <Segment color={color} trackWidth={width} />}
    </View>
  );
}

function Segment({ color, trackWidth }: { color: string; trackWidth: number }) {
  // Two fifths of the track, but at least 48: a track of 100 gets 48, one of 200 gets 80.
  const width = Math.max(48, trackWidth * 0.4);
  // Starts just outside the left edge and ends just outside the right one, so the jump back is
  // hidden by the track's overflow.
  const sweep = useMemo(() => sweepLoop(slid, -width, trackWidth, SWEEP_MS, 'cubic'), [width, trackWidth]);
  const motion = useLoop(sweep, slid((trackWidth - width) / 2), 'none');
  return (
    <AnimatedView
      testID="loading-splash-bar"
      style={[styles.bar, { width, backgroundColor: color }, motion]}
    />
  );
}

const styles = StyleSheet.create({
  bar: { height: 4, borderRadius: 2 },
  track: { overflow: 'hidden' },
});

/*
 * Shows the logo on a gradient with a bar sweeping along a track, then calls onDone when the time
 * is up or at a tap. The timer and the sweep share one duration, so the bar arrives as the screen
 * ends. With reduced motion the bar stands still, but the timer runs just the same.
 */
import { useEffect, useEffectEvent, useMemo } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Gradient } from '../../kit/Gradient';
import { LogoMark } from '../../kit/LogoMark';
import { useReducedMotion } from '../../kit/motion/reduceMotion';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { AnimatedView, cubicBezier } from '../../platform/animated';

export const SPLASH_DURATION_MS = 1_700;
const PAUSE_MS = 80;

const slid = (translateX: number) => ({ transform: [{ translateX }] });

/** The sign of the house, for a moment. A tap ends it. */
export function SplashScreen(props: { onDone: () => void; outletName?: string }) {
  const t = useT();
  const { gradients } = useThemeOnly();
  const isStill = useReducedMotion();
  // The track's style leaves 80 free on either side, which is the 160 here.
  const track = useWindowDimensions().width - 160;
  // The timer calls the onDone of the latest render without being restarted. FirstStart needs
  // this: its callback changes once the welcome screen has loaded, and the first one would still
  // see null.
  const done = useEffectEvent(() => props.onDone());
  // A tap does not stop the timer; only unmounting does. The parent should take the screen away in
  // onDone, or be ready for a second call.
  useEffect(() => {
    const timer = setTimeout(() => done(), SPLASH_DURATION_MS);
    return () => clearTimeout(timer);
  }, []);
  const bar = track * 0.4;
  // For a window 390 wide the track is 230 and the bar 92. It rests at -55.2 for the first 80 ms,
  // about 0.047 of the run, then eases out to 174.8, with its overhang clipped by the track. The
  // last line holds that end position once the animation is over.
  const sweep = useMemo(
    () => ({
      animationName: {
        '0': slid(-0.6 * bar),
        [String(PAUSE_MS / SPLASH_DURATION_MS)]: {
          ...slid(-0.6 * bar),
          animationTimingFunction: cubicBezier(0.33, 1, 0.68, 1),
        },
        '1': slid(1.9 * bar),
      },
      animationDuration: SPLASH_DURATION_MS,
      animationIterationCount: 1,
      animationTimingFunction: 'linear' as const,
      ...slid(1.9 * bar),
    }),
    [bar],
  );
  // The still bar sits at 0.6 of the track and is 0.4 wide, so it ends flush with the right edge.
  return (
    <Press label={t('phone.auth.splash.skipA11y')} onPress={props.onDone} style={styles.screen}>
      <Gradient colors={gradients.brand} direction="diagonal" style={styles.page}>
        <View style={[styles.circle, styles.high]} />
        <View style={[styles.circle, styles.low]} />
        <LogoMark size={86} />
        <Text style={[styles.name, { color: gradients.onBrand }]}>Meradin</Text>
        {props.outletName && (
          <Text style={[styles.outlet, { color: gradients.onBrand }]}>{props.outletName}</Text>
        )}
        <View style={styles.track}>
          <AnimatedView
            testID="splash-bar"
            style={[
              styles.bar,
              { width: bar, backgroundColor: gradients.onBrand },
              isStill ? slid(0.6 * track) : sweep,
            ]}
          />
        </View>
      </Gradient>
    </Press>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  circle: {
    position: 'absolute',
    width: 320,
    height: 320,
    borderRadius: 160,
    backgroundColor: 'rgba(255,255,255,0.08)',
  },
  high: { top: -120, right: -120 },
  low: { bottom: 40, left: -200 },
  name: { marginTop: 18, fontFamily: 'PlusJakartaSans_800ExtraBold', fontSize: 34, lineHeight: 42 },
  outlet: { marginTop: 4, fontSize: 15, lineHeight: 20 },
  track: {
    position: 'absolute',
    left: 80,
    right: 80,
    bottom: 48,
    height: 4,
    borderRadius: 2,
    overflow: 'hidden',
    backgroundColor: 'rgba(255,255,255,0.25)',
  },
  bar: { height: 4, borderRadius: 2 },
});

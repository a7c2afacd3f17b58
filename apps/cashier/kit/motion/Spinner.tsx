/*
 * Draws a ring whose top edge has another colour and turns it without end. All spinners share one
 * set of keyframes, built when the module loads.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { AnimatedView } from '../../platform/animated';
import { useThemeOnly } from '../theme/useTheme';
import { sweepLoop } from './keyframes';
import { useLoop } from './useLoop';

const TURN_MS = 700;
/**
 * No curve, so the speed is even, and 360 degrees looks like 0: the restart doesn't show.
 */
const turning = sweepLoop((degrees) => ({ transform: [{ rotate: `${degrees}deg` }] }), 0, 360, TURN_MS);

/** Turns on when motion is reduced: standing still, it would say that nothing happens. */
export function Spinner({
  size = 'small',
  color,
  track,
  style,
}: {
  size?: 'small' | 'large' | number;
  color?: string;
  track?: string;
  style?: StyleProp<ViewStyle>;
}) {
  const theme = useThemeOnly();
  const t = useT();
  // The border follows from this: 18 gives 2, 32 gives 4, and it is never thinner than 2.
  const diameter = typeof size === 'number' ? size : size === 'large' ? 32 : 18;
  return (
    <AnimatedView
      role="progressbar"
      aria-label={t('load.loadingA11y')}
      style={[
        {
          width: diameter,
          height: diameter,
          borderRadius: diameter / 2,
          borderWidth: Math.max(2, Math.round(diameter * 0.12)),
          borderColor: track ?? theme.surfaceBorder,
          borderTopColor: color ?? theme.brand,
        },
        useLoop(turning, {}, 'essential'),
        style,
      ]}
    />
  );
}

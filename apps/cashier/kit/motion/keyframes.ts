import type { ViewStyle } from 'react-native';
import { cubicBezier } from '../../platform/animated';

export type Curve = 'ease' | 'quad' | 'cubic';
type Bezier = readonly [x1: number, y1: number, x2: number, y2: number];

/** A number (an opacity, an offset, an angle) as a style. */
export type StyleMaker = (value: number) => ViewStyle;

type Keyframe = ViewStyle & { animationTimingFunction?: ReturnType<typeof cubicBezier> };
/** By offset: the fraction of the total time. */
export type Keyframes = Record<string, Keyframe>;

export interface Animation {
  animationName: Keyframes;
  animationDuration: number;
  animationIterationCount: 'infinite' | number;
  /** The easing lives in the keyframes. */
  animationTimingFunction: 'linear';
}

const CURVES: Record<Curve, Bezier> = {
  ease: [0.42, 0, 1, 1],
  quad: [1 / 3, 0, 2 / 3, 1 / 3],
  cubic: [1 / 3, 0, 2 / 3, 0],
};

export const inHalf = (curve: Curve): Bezier => CURVES[curve];

export function outHalf(curve: Curve): Bezier {
  const [x1, y1, x2, y2] = CURVES[curve];
  return [1 - x2, 1 - y2, 1 - x1, 1 - y1];
}

export const offsetAt = (time: number, total: number) => String(Math.min(1, Math.max(0, time / total)));

/** Eases in to the midpoint and out of it. */
function move(
  style: StyleMaker,
  {
    from,
    to,
    start,
    lasts,
    total,
    curve,
  }: Record<'from' | 'to' | 'start' | 'lasts' | 'total', number> & { curve: Curve },
): Keyframes {
  return {
    [offsetAt(start, total)]: { ...style(from), animationTimingFunction: cubicBezier(...inHalf(curve)) },
    [offsetAt(start + lasts / 2, total)]: {
      ...style((from + to) / 2),
      animationTimingFunction: cubicBezier(...outHalf(curve)),
    },
    [offsetAt(start + lasts, total)]: style(to),
  };
}

const forever = (animationName: Keyframes, animationDuration: number): Animation => ({
  animationName,
  animationDuration,
  animationIterationCount: 'infinite',
  animationTimingFunction: 'linear',
});

/** There and back, again and again. */
export function yoyoLoop(
  style: StyleMaker,
  from: number,
  to: number,
  half: number,
  curve: Curve,
  delay = 0,
): Animation {
  const total = delay + 2 * half;
  return forever(
    {
      '0': style(from),
      ...move(style, { from, to, start: delay, lasts: half, total, curve }),
      ...move(style, { from: to, to: from, start: delay + half, lasts: half, total, curve }),
    },
    total,
  );
}

/** From start to end, then from the start again; evenly without a curve. */
export function sweepLoop(
  style: StyleMaker,
  from: number,
  to: number,
  duration: number,
  curve?: Curve,
): Animation {
  const keyframes = curve
    ? move(style, { from, to, start: 0, lasts: duration, total: duration, curve })
    : { '0': style(from), '1': style(to) };
  return forever(keyframes, duration);
}

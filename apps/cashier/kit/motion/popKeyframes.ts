import { cubicBezier } from '../../platform/animated';
import { type Animation, type Keyframes, offsetAt } from './keyframes';

const DAMPING = 12;
const STIFFNESS = 220;
const MASS = 0.6;

const FRAME_MS = 1000 / 60;
/** A swing smaller than this cannot be seen. */
const SETTLED = 0.0001;

const frequency = Math.sqrt(STIFFNESS / MASS);
const dampingRatio = DAMPING / (2 * Math.sqrt(STIFFNESS * MASS));
const decay = dampingRatio * frequency;
const swing = frequency * Math.sqrt(1 - dampingRatio ** 2);

function springScale(amplitude: number, ms: number): number {
  const t = ms / 1000;
  return 1 + amplitude * Math.exp(-decay * t) * (Math.cos(swing * t) + (decay / swing) * Math.sin(swing * t));
}

function settleMs(amplitude: number): number {
  const widest = Math.abs(amplitude) * (1 + decay / swing);
  let frames = 0;
  while (widest * Math.exp((-decay * frames * FRAME_MS) / 1000) > SETTLED) frames++;
  return Math.round(frames * FRAME_MS);
}

const scaled = (scale: number) => ({ transform: [{ scale }] });

/**
 * Up to the peak, then back on a spring. The two variants look the same; an animation starts afresh only
 * when its keyframes differ from those that ran last.
 */
export function popKeyframes(peak: number, riseMs: number, variant: 0 | 1): Animation {
  const amplitude = peak - 1;
  const settle = settleMs(amplitude);
  const total = riseMs + settle;
  const keyframes: Keyframes = {
    '0': { ...scaled(1), animationTimingFunction: cubicBezier(1 / 3, 1, 2 / 3, 1) },
    [offsetAt(riseMs, total)]: scaled(peak),
  };
  for (let ms = FRAME_MS; ms < settle; ms += FRAME_MS) {
    keyframes[offsetAt(riseMs + ms, total)] = scaled(springScale(amplitude, ms));
  }
  if (variant === 1) keyframes[offsetAt(total - 1, total)] = scaled(springScale(amplitude, settle - 1));
  keyframes['1'] = scaled(1);
  return {
    animationName: keyframes,
    animationDuration: total,
    animationIterationCount: 1,
    animationTimingFunction: 'linear',
  };
}

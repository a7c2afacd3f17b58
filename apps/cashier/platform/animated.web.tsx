import { type StyleProp, StyleSheet, View, type ViewProps, type ViewStyle } from 'react-native';

export const cubicBezier = (...points: [x1: number, y1: number, x2: number, y2: number]) =>
  `cubic-bezier(${points.join()})`;

export const startedStill = (): boolean =>
  globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches === true;

interface Animation {
  animationName?: Record<string, object>;
  animationDuration?: number;
  animationIterationCount?: number | 'infinite';
  animationTimingFunction?: string;
}

/** A browser plays keyframes itself. The package that does it on Android would be a seventh of the first download. */
export function AnimatedView({
  style,
  ...props
}: Omit<ViewProps, 'style'> & { style?: StyleProp<ViewStyle & Animation> }) {
  const { animationName, animationDuration, animationIterationCount, animationTimingFunction, ...still } =
    StyleSheet.flatten(style) ?? {};
  const animation = { animationDuration, animationIterationCount, animationTimingFunction };
  return <View {...props} style={animationName ? [still, playing(animationName, animation)] : still} />;
}

/** In keyframes the toolkit leaves a list of transforms as it is, which no browser reads. */
function cssKeyframe({ transform, ...keyframe }: { transform?: unknown }): object {
  if (!Array.isArray(transform)) return transform ? { ...keyframe, transform } : keyframe;
  const steps = transform.flatMap((step: object) => Object.entries(step));
  const css = steps.map(([name, by]) => `${name}(${by}${name.startsWith('translate') && by ? 'px' : ''})`);
  return { ...keyframe, transform: css.join(' ') };
}

const known = new WeakMap<object, ViewStyle>();

/** The page gets a rule for each set of keyframes, once. */
function playing(animationName: Record<string, object>, animation: Animation): ViewStyle {
  const made = known.get(animationName);
  if (made) return made;
  const animationKeyframes = Object.fromEntries(
    Object.entries(animationName).map(([at, keyframe]) => [
      /^\d/.test(at) ? `${Number(at) * 100}%` : at,
      cssKeyframe(keyframe),
    ]),
  );
  const { rule } = StyleSheet.create({
    rule: {
      animationKeyframes,
      animationDuration: `${animation.animationDuration}ms`,
      animationIterationCount: animation.animationIterationCount ?? 1,
      animationTimingFunction: animation.animationTimingFunction ?? 'ease',
    } as ViewStyle,
  });
  known.set(animationName, rule);
  return rule;
}

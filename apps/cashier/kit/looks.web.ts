import { type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from 'react-native';

/** What an element of the browser needs to look like a style. */
export type Look = { readonly className: string; readonly style?: object };
type Style = TextStyle & ViewStyle;

/** In a browser it can be called, and answers with classes and with what it has none for. */
const resolve = StyleSheet as unknown as (style: object) => [className: string, rest?: object];

const known = new Map<string, Look>();
/** A style that depends on something continuous must not fill the page's style sheet. */
const MOST = 2000;

/** One class says all of it, where the toolkit gives an element one for each property. */
function lookOf(style: Style): Look {
  const name = JSON.stringify(style);
  const found = known.get(name);
  if (found) return found;
  const [className, rest = {}] = resolve(style);
  if (known.size === MOST) return { className, style: rest };
  const { look$raw } = StyleSheet.create({ look$raw: rest });
  const look = { className: resolve(look$raw)[0] };
  known.set(name, look);
  return look;
}

interface Step {
  look?: Look;
  next?: WeakMap<object, Step>;
}

function follow(step: Step, style: unknown): Step {
  if (!style) return step;
  if (Array.isArray(style)) {
    let at = step;
    for (const part of style) at = follow(at, part);
    return at;
  }
  step.next ??= new WeakMap();
  let next = step.next.get(style);
  if (!next) {
    next = {};
    step.next.set(style, next);
  }
  return next;
}

/** Finds looks by the very styles that they are put together from; `draw` is asked once for each combination. */
export function createLooks(draw: (style: StyleProp<Style>) => Style) {
  const first: Step = {};
  return (style: StyleProp<Style>): Look => {
    const step = follow(first, style);
    step.look ??= lookOf(draw(style));
    return step.look;
  };
}

import { Platform, StyleSheet, type TextStyle, type ViewStyle } from 'react-native';

type Style = TextStyle | ViewStyle;

const known = new Map<string, Style>();
/** A style that depends on something continuous must not fill the page's style sheet. */
const MOST = 2000;

/**
 * For a style that is put together while drawing, though it only ever takes a few values. The browser gets classes
 * for it once, where it would otherwise read each value anew for every element.
 */
export function fixedStyle<S extends Style>(style: S): S {
  if (Platform.OS !== 'web') return style;
  const name = JSON.stringify(style);
  const found = known.get(name);
  if (found) return found as S;
  if (known.size === MOST) return style;
  const { made } = StyleSheet.create({ made: style });
  known.set(name, made);
  return made;
}

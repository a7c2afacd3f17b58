import { type ReactNode, useLayoutEffect } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { createStore, useStore } from '../../platform/createStore';

const inBar = createStore<ReactNode>(null);

/** Of the view that is shown: the top bar draws it beside the title. */
export function ViewFilters() {
  const filters = useStore(inBar);
  return filters && <View style={styles.place}>{filters}</View>;
}

export const useHasFilters = () => useStore(inBar, Boolean);

/** Beside the title and what stands at its end, the bar has room for a few chips, or for more than that. */
const FEW_FROM = 900;
const MANY_FROM = 1200;
export const useHasLongBar = () => useWindowDimensions().width >= MANY_FROM;

/** What narrows a view down: in the tablet's top bar, where it costs no row. Elsewhere it stands in its own place. */
export function InTopBar({
  children,
  isLong,
}: {
  children: ReactNode /** Needs a wide window. */;
  isLong?: boolean;
}) {
  const isPhone = useIsPhone();
  const { width } = useWindowDimensions();
  const isInBar = !isPhone && width >= (isLong ? MANY_FROM : FEW_FROM);
  useLayoutEffect(() => {
    inBar.set(isInBar ? children : null);
  }, [isInBar, children]);
  // Before the next view brings its own.
  useLayoutEffect(() => () => inBar.set(null), []);
  return isInBar ? null : children;
}

const styles = StyleSheet.create({ place: { flex: 1, minWidth: 0, marginLeft: 12 } });

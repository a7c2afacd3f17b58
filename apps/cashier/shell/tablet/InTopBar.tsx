import { type ReactNode, useLayoutEffect } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { createStore, useStore } from '../../platform/createStore';

interface BarFilters {
  node: ReactNode;
  isLong?: boolean;
}

const inBar = createStore<BarFilters | null>(null, 'device');
/** What the bar has left for them, and what long ones take in one row. */
const room = createStore(0, 'device');
const needed = createStore(0, 'device');

/** Of the view that is shown: the top bar draws it beside the title. */
export function ViewFilters() {
  const filters = useStore(inBar);
  return (
    <View
      onLayout={({ nativeEvent }) => room.set(Math.ceil(nativeEvent.layout.width))}
      style={[styles.place, filters?.isLong && styles.row]}
    >
      {filters?.isLong ? (
        <View
          onLayout={({ nativeEvent }) => needed.set(Math.floor(nativeEvent.layout.width))}
          style={styles.whole}
        >
          {filters.node}
        </View>
      ) : (
        filters?.node
      )}
    </View>
  );
}

export const useHasFilters = () => useStore(inBar, Boolean);

/** Beside the title and what stands at its end, the bar has room for a few chips, or for more than that. */
const FEW_FROM = 900;
const MANY_FROM = 1200;

/** A second outlet or a waiting update can take the room of a wide window, too. */
export function useHasLongBar() {
  const { width } = useWindowDimensions();
  const left = useStore(room);
  const isCut = useStore(needed, (taken) => left > 0 && taken > left);
  return width >= MANY_FROM && !isCut;
}

/** What narrows a view down: in the tablet's top bar, where it costs no row. Elsewhere it stands in its own place. */
export function InTopBar({
  children,
  isLong,
}: {
  children: ReactNode;
  /** Needs a wide window. */
  isLong?: boolean;
}) {
  const isPhone = useIsPhone();
  const { width } = useWindowDimensions();
  const hasLongBar = useHasLongBar();
  const isInBar = !isPhone && (isLong ? hasLongBar : width >= FEW_FROM);
  useLayoutEffect(() => {
    inBar.set(isInBar ? { node: children, isLong } : null);
  }, [isInBar, children, isLong]);
  // Before the next view brings its own.
  useLayoutEffect(
    () => () => {
      inBar.set(null);
      needed.set(0);
    },
    [],
  );
  return isInBar ? null : children;
}

const styles = StyleSheet.create({
  place: { flex: 1, minWidth: 0, marginLeft: 12 },
  row: { flexDirection: 'row' },
  whole: { flexGrow: 1, flexShrink: 0 },
});

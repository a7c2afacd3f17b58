import { createContext, useCallback, useContext, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { type LayoutChangeEvent, type ScrollView, useWindowDimensions, type View } from 'react-native';

/** A finger misses flatter ones. What lies between two belongs to the nearer. */
const LEAST_KEY_HEIGHT = 36;
const ROWS = 4;
const KEYS_FROM_EDGE = 8;

interface Found {
  /** By how much the last keys lie too low while they have their usual height. */
  missing: number;
  /** The flattest keys wouldn't be enough: whatever is only convenient makes room, too. */
  isTight: boolean;
}

interface PadRoom extends Found {
  /** Hears where the keys are, and how much lower they can be. */
  keep: (keys: View | null, spare: number) => void;
}

const ENOUGH: Found = { missing: 0, isTight: false };

/** What the scrolling part of a sheet says to the keys in it, so that all of them can be pressed without scrolling. */
export const PadRoomContext = createContext<PadRoom>({ ...ENOUGH, keep: () => {} });

/** The height of the keys: as much of the wanted one as the sheet has room for. */
export function useFittedKeys(wanted: number): { keyHeight: number; ref: (keys: View | null) => void } {
  const { missing, keep } = useContext(PadRoomContext);
  const spare = ROWS * Math.max(0, wanted - LEAST_KEY_HEIGHT);
  return {
    keyHeight: wanted - Math.ceil(Math.min(missing, spare) / ROWS),
    ref: useCallback((keys) => keep(keys, spare), [keep, spare]),
  };
}

/** Whether ready-made amounts and first words have to give way. */
export const useIsPadTight = (): boolean => useContext(PadRoomContext).isTight;

const heightOf = ({ nativeEvent }: LayoutChangeEvent) => nativeEvent.layout.height;

/**
 * For the scrolling part of a sheet: looks where the keys end before anything is seen, whenever it or its content gets
 * another height, and anew in another window or frame. `within` is the height that it shares with what scrolls above it:
 * once a notice has gone, what made room for it comes back.
 */
export function usePadRoom(isWide = false, within = 0) {
  const frame = useRef<ScrollView>(null);
  const [contentHeight, setContentHeight] = useState(0);
  const [height, setHeight] = useState(0);
  const place = `${useWindowDimensions().height} ${isWide} ${within}`;
  const pad = useRef<{ keys: View | null; spare: number }>({ keys: null, spare: 0 });
  const [found, setFound] = useState({ place, ...ENOUGH });
  const keep = useCallback((keys: View | null, spare: number) => {
    pad.current = { keys, spare };
  }, []);
  const { missing, isTight } = found.place === place ? found : ENOUGH;
  // What was scrolled to lies elsewhere now.
  // biome-ignore lint/correctness/useExhaustiveDependencies: once in each place
  useLayoutEffect(() => frame.current?.scrollTo({ y: 0, animated: false }), [place]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another height is a reason to look again
  useLayoutEffect(() => {
    const { keys, spare } = pad.current;
    const viewport = frame.current?.getNativeScrollRef();
    const content = viewport?.firstElementChild;
    if (!keys || !viewport || !content) return;
    const end = keys.getBoundingClientRect().bottom - content.getBoundingClientRect().top;
    // What is beside them is on another part of the sheet, so that the last keys would meet its edge.
    const over = Math.ceil(end + (isWide ? KEYS_FROM_EDGE : 0) - viewport.clientHeight);
    // Heights are rounded. Where all have given what they can, the rest is scrolled to.
    if (over <= 1 || (isTight && missing >= spare)) return;
    const isEnough = isTight || missing + over <= spare;
    setFound(isEnough ? { place, isTight, missing: missing + over } : { place, isTight: true, missing: 0 });
  }, [contentHeight, height, place, missing, isTight]);
  return {
    room: useMemo(() => ({ missing, isTight, keep }), [missing, isTight, keep]),
    height,
    contentHeight,
    frameProps: {
      ref: frame,
      onLayout: useCallback((event: LayoutChangeEvent) => setHeight(heightOf(event)), []),
    },
    onContentLayout: useCallback((event: LayoutChangeEvent) => setContentHeight(heightOf(event)), []),
  };
}

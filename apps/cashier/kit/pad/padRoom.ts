import { createContext, useCallback, useContext, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { type LayoutChangeEvent, useWindowDimensions, type View } from 'react-native';

/** A finger misses flatter ones. What lies between two belongs to the nearer. */
const LEAST_KEY_HEIGHT = 36;
const ROWS = 4;

interface Found {
  /** By how much the last keys lie too low while they have their usual height. */
  missing: number;
  /** Flat keys weren't enough: whatever is only convenient makes room, too. */
  isTight: boolean;
}

interface PadRoom extends Found {
  /** Hears where the keys are. */
  keep: (keys: View | null) => void;
}

const ENOUGH: Found = { missing: 0, isTight: false };

/** What the scrolling part of a sheet says to the keys in it, so that all of them can be pressed without scrolling. */
export const PadRoomContext = createContext<PadRoom>({ ...ENOUGH, keep: () => {} });

/** The height of the keys: as much of the wanted one as the sheet has room for. */
export function useFittedKeys(wanted: number): { keyHeight: number; ref: PadRoom['keep'] } {
  const { missing, keep } = useContext(PadRoomContext);
  const keyHeight = Math.min(wanted, Math.max(LEAST_KEY_HEIGHT, wanted - Math.ceil(missing / ROWS)));
  return { keyHeight, ref: keep };
}

/** Whether ready-made amounts and first words have to give way. */
export const useIsPadTight = (): boolean => useContext(PadRoomContext).isTight;

const heightOf = ({ nativeEvent }: LayoutChangeEvent) => nativeEvent.layout.height;

/**
 * For the scrolling part of a sheet: looks where the keys end whenever it or its content gets another height, and anew in
 * another window.
 */
export function usePadRoom() {
  const content = useRef<View>(null);
  const [contentHeight, setContentHeight] = useState(0);
  const [height, setHeight] = useState(0);
  const window = useWindowDimensions().height;
  const keys = useRef<View>(null);
  const [found, setFound] = useState({ window, ...ENOUGH });
  const keep = useCallback((view: View | null) => {
    keys.current = view;
  }, []);
  const { missing, isTight } = found.window === window ? found : ENOUGH;
  useLayoutEffect(() => {
    if (!keys.current || !content.current || height === 0 || contentHeight === 0) return;
    keys.current.measureLayout(content.current, (_x, y, _width, own) => {
      const over = Math.ceil(y + own - height);
      // Heights are rounded.
      if (over <= 1) return;
      const next = { window, missing: missing + over, isTight: missing > 0 };
      // Two measurements of one state say the same, and count once.
      setFound((now) => (now.window === window && now.missing > missing ? now : next));
    });
  }, [contentHeight, height, window, missing]);
  return {
    room: useMemo(() => ({ missing, isTight, keep }), [missing, isTight, keep]),
    height,
    contentHeight,
    onFrame: useCallback((event: LayoutChangeEvent) => setHeight(heightOf(event)), []),
    /** Of the view around the whole content. */
    contentProps: {
      ref: content,
      onLayout: useCallback((event: LayoutChangeEvent) => setContentHeight(heightOf(event)), []),
    },
  };
}

import { createContext, useContext, useEffect, useRef } from 'react';
import type { View } from 'react-native';

interface SettingMark {
  /** Of the row that somebody was led to. */
  label: string;
  /** Scrolls to it, and ends the mark a moment later. */
  reveal: (row: View) => void;
}

export const SettingMarked = createContext<SettingMark | null>(null);

/** For a row with this label: whether it is the one, and where it stands. */
export function useSettingMark(label: string | undefined) {
  const mark = useContext(SettingMarked);
  const row = useRef<View>(null);
  const isMarked = mark !== null && mark.label === label;
  useEffect(() => {
    if (isMarked && row.current) mark.reveal(row.current);
  }, [isMarked, mark]);
  return { row, isMarked };
}

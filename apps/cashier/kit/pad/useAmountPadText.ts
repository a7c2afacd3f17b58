import { useRef } from 'react';
import type { PadKey } from './padKeys';

/** Holds what `AmountPad` types; with `replaceFirst` its first key replaces the value offered. */
export function useAmountPadText(
  value: string,
  setValue: (text: string) => void,
  replaceFirst: boolean,
  apply: (text: string, key: PadKey, replace: boolean) => string,
) {
  const untouched = useRef(true);
  const onKey = (key: PadKey) => {
    setValue(apply(value, key, replaceFirst && untouched.current));
    untouched.current = false;
  };
  return { text: value, onKey };
}

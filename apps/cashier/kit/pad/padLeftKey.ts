import type { FieldMode } from './applyFieldKey';
import type { NumpadKey } from './Numpad';
import type { PadOptions } from './padKeys';

export interface PadSheetField {
  key: string;
  label: string;
  mode: FieldMode;
  unit?: string;
  opts?: PadOptions;
  /** Shown while the field is empty. */
  placeholder?: string;
  emptyReadout?: string;
  /** A small line under the label. */
  note?: string;
}

/** The key at the lower left that the field being typed into can use. */
export function padLeftKey(
  { mode, opts = {} }: Pick<PadSheetField, 'mode' | 'opts'>,
  commaLabel: string,
  signLabel: string,
): NumpadKey | undefined {
  if (mode === 'decimal' || (mode === 'percent' && opts.decimals)) return { k: ',', label: commaLabel };
  if ((mode === 'money' || mode === 'count') && opts.signed)
    return { k: 'sign', label: signLabel, face: '±' };
  if (mode === 'money' || (mode === 'count' && opts.thousandsKey)) return { k: '000' };
  return undefined;
}

const SHORT_WINDOW_BELOW = 720;

export const padKeyRowHeight = (windowHeight: number) =>
  windowHeight > 0 && windowHeight < SHORT_WINDOW_BELOW ? 52 : 64;

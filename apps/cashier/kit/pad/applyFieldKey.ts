import { applyPadKey } from './applyPadKey';
import { isDigit, type PadKey, type PadMode, type PadOptions } from './padKeys';

export type FieldMode = PadMode | 'date';

const COUNT_MAX = 9_999_999_999;
const DATE_DIGITS = 8;

/** The rule of the phone's fields, whose pads show fewer keys than the tablet's. */
export function applyFieldKey(text: string, key: PadKey, mode: FieldMode, options: PadOptions = {}): string {
  if (mode === 'date') {
    if (key === 'back') return text.slice(0, -1);
    return isDigit(key) && text.length < DATE_DIGITS ? text + key : text;
  }
  if (mode === 'decimal') return key === '000' || key === 'sign' ? text : applyPadKey(text, key, mode);
  // The sign key stands in the place of the zeros.
  if (mode === 'money' && options.signed && key === '000') return text;
  if (mode === 'count') return applyPadKey(text, key, mode, { ...options, max: options.max ?? COUNT_MAX });
  return applyPadKey(text, key, mode, options);
}

import { applyFloatKey } from '@meradin/domain/money/floatKey';
import { digitsOnly } from './moneyDigits';
import type { PadKey } from './padKeys';

/** The float pad's rule for a text of bare digits, empty for zero. `fresh` starts a new amount. */
export function applyMoneyKey(text: string, key: PadKey, fresh = false): string {
  const digits = digitsOnly(applyFloatKey(text, key, fresh));
  return digits === '0' ? '' : digits;
}

import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';

/** "Cocok", or by how much the drawer is off. */
export function countVerdict(t: Translate, counted: number, expected: number): string {
  if (counted === expected) return t('shift.priorClosed.cocok');
  const amt = fmtIDR(Math.abs(counted - expected));
  return t(counted > expected ? 'shift.priorClosed.overTpl' : 'shift.priorClosed.shortTpl', { amt });
}

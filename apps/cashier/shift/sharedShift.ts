import type { Shift } from '../api/shift/shifts';
import type { Translate } from '../i18n/translate';

const SHARED_REPROBE_MS = 20_000;
const REPROBE_MS = 120_000;

type SharedFields = Pick<Shift, 'joined' | 'device_count' | 'cashier_name'>;

export const isSharedShift = (shift: SharedFields | null | undefined): boolean =>
  shift?.joined === true || (shift?.device_count ?? 1) >= 2;

/** Another till may close a shared shift at any moment. */
export const shiftReprobeMs = (shift: SharedFields | null | undefined): number =>
  isSharedShift(shift) ? SHARED_REPROBE_MS : REPROBE_MS;

/** Null for a shift that only this till works on. */
export function shiftChipLabel(shift: SharedFields | null | undefined, t: Translate): string | null {
  if (!shift || !isSharedShift(shift)) return null;
  const name = shift.cashier_name?.trim() || t('shift.takeover.unknownCashier');
  return t('shiftJoin.chipTpl', { name, n: Math.max(shift.device_count ?? 1, 2) });
}

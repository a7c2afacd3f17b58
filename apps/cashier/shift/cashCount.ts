import type { RoleKey } from '@meradin/domain/access/roles';
import type { MoneyMinor } from '@meradin/domain/money/amounts';
import { useSyncExternalStore } from 'react';
import { subscribeOutletsCache } from '../api/outlet/outlets';
import type { ZReportSummary } from '../api/shift/shiftReports';
import { useSession } from '../session/SessionContext';
import { type CashDrawerMode, cashDrawerModeOf, outletCashBlindState } from './outletCashMode';

/** Cash that came in nevertheless has to be counted, also where the outlet takes none. */
export const skipsCashCount = (mode: CashDrawerMode, expected: MoneyMinor): boolean =>
  mode === 'none' && expected === 0;

export const cashCloseFields = (mode: CashDrawerMode, expected: MoneyMinor) =>
  skipsCashCount(mode, expected) ? { countedCash: 0, cashCountSkipped: true as const } : null;

/** A shift ends by the rule that it began with. */
export const shiftCashMode = (ofShift: unknown, ofOutlet: unknown): CashDrawerMode =>
  ofShift === 'none' || ofShift === 'counted' ? ofShift : cashDrawerModeOf(ofOutlet);

export function zCashState(
  report: Pick<ZReportSummary, 'cash_count_skipped' | 'cash_count_skipped_with_cash'>,
): 'tanpaTunai' | 'notCounted' | 'counted' {
  if (report.cash_count_skipped) return 'tanpaTunai';
  return report.cash_count_skipped_with_cash ? 'notCounted' : 'counted';
}

const BLIND_MASK = '•••';
/** For slips and files, whose characters may be few. */
export const BLIND_MASK_PRINT = '***';

const SEES_CASH: readonly RoleKey[] = ['owner', 'manager', 'accountant'];

/**
 * Whoever counts the drawer without knowing the target counts honestly. Until the outlet's setting is known, staff
 * count blind.
 */
export const cashCountBlindFor = (isBlindOutlet: boolean | null, role: RoleKey | null): boolean =>
  role !== null && isBlindOutlet !== false && !SEES_CASH.includes(role);

export function useCashCountBlind(outletId: string): boolean {
  const role = useSession({ optional: true })?.session.roleKey ?? null;
  const read = () => cashCountBlindFor(outletCashBlindState(outletId), role);
  return useSyncExternalStore(subscribeOutletsCache, read);
}

export const maskCash = (isBlind: boolean, text: string): string => (isBlind ? BLIND_MASK : text);

export const isCashTender = (method: string): boolean => method === 'cash' || method === 'tunai';

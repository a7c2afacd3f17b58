import type { Shift } from '../../api/shift/shifts';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useCashCountBlind } from '../cashCount';
import { useRunningReport } from './useRunningReport';

/**
 * What to say where more is taken from the drawer than it should hold. It can be taken all the same: another till may
 * not have sent yet what it has sold.
 */
export function useDrawerLack(shift: Shift, amount: number): string | null {
  const t = useT();
  const isBlind = useCashCountBlind(shift.outlet_id);
  const { report } = useRunningReport(shift);
  if (isBlind || !report || amount <= report.expected_cash) return null;
  return t('till.drawerLacksTpl', { amount: fmtIDR(Math.max(0, report.expected_cash)) });
}

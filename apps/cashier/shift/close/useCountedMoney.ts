/*
 * Joins what a person counts with the running report of the shift, and works out which steps
 * apply. The drawer's count comes from its own hook, the other methods' sums are kept here, and
 * both end in `counted`, the form in which they are sent. Until a report has come nothing is
 * skipped, compared or asked for beyond the drawer.
 */
import { OPEN_FLOAT_MAX } from '@meradin/domain/money/floatKey';
import { zeroCountGuard } from '@meradin/domain/shift/drawerCount';
import { buildReconRows, noncashStepApplies } from '@meradin/domain/shift/noncashReconciliation';
import { useState } from 'react';
import type { XReport } from '../../api/shift/shiftReports';
import type { Shift } from '../../api/shift/shifts';
import { shiftCashMode, skipsCashCount, useCashCountBlind } from '../cashCount';
import { outletCashModeOf } from '../outletCashMode';
import { useRunningReport } from '../running/useRunningReport';
import { denominationsOf } from './count/drawerCount';
import { useDrawerCount } from './count/useDrawerCount';
import { useFloatMend } from './count/useFloatMend';
import type { CountedShift } from './sendClose';

/** What was counted of a shift's money, in the drawer and elsewhere, beside what should be there. */
export function useCountedMoney(shift: Shift) {
  const running = useRunningReport(shift);
  const isBlind = useCashCountBlind(shift.outlet_id);
  const drawer = useDrawerCount(shift.id, isBlind, running.report);
  const [found, setFound] = useState<Readonly<Record<string, number>>>({});
  // Tells a drawer confirmed as empty from one nobody has counted yet; both have the sum 0.
  const [isEmpty, setEmpty] = useState(false);

  const { report } = running;
  const mode = shiftCashMode(shift.cash_drawer_mode, outletCashModeOf(shift.outlet_id));
  const isSkipped = report !== null && skipsCashCount(mode, report.expected_cash);
  // The 0 of a skipped drawer is no finding; `cashCountSkipped` goes along to say so.
  const countedCash = isSkipped ? 0 : drawer.counted;
  // The difference stays null until there is a count and the expected sum may be seen, so the
  // float hook gets no figure from a blind or unstarted count.
  const isCompared = report !== null && drawer.showsExpected && drawer.hasCount;
  const float = useFloatMend(shift, report, isCompared ? countedCash - report.expected_cash : null);
  const asksNoncash = report !== null && noncashStepApplies(report);
  // Takes the report as a parameter, so that a caller with newer figures can set the same findings
  // beside them.
  const rowsBy = (expected: XReport) => buildReconRows(expected, found);

  const counted: Pick<CountedShift, 'countedCash' | 'denominations' | 'noncashCounts' | 'cashCountSkipped'> =
    {
      countedCash,
      denominations: isSkipped ? undefined : denominationsOf(drawer.count),
      noncashCounts: asksNoncash ? { ...found } : undefined,
      cashCountSkipped: isSkipped || undefined,
    };

  return {
    running,
    isBlind,
    drawer,
    isSkipped,
    countedCash,
    /** Most likely a sum that went into the row of a note. Whoever counts blind could not mend it afterwards. */
    isTooMuch: countedCash > OPEN_FLOAT_MAX,
    needsCount:
      report !== null &&
      !isSkipped &&
      zeroCountGuard({ expected: report.expected_cash, counted: countedCash, emptyConfirmed: isEmpty }),
    confirmEmpty: () => setEmpty(true),
    float,
    asksNoncash,
    reconRows: report ? rowsBy(report) : [],
    rowsBy,
    // Null removes the method, which is not the same as 0: a 0 stays as a checked sum, a removed
    // method counts as not checked.
    find: (method: string, amount: number | null) =>
      setFound(({ [method]: _, ...others }) => (amount === null ? others : { ...others, [method]: amount })),
    /** As the server is told. */
    counted,
  };
}

import { formatIDR } from '@meradin/domain/money/formatIDR';
import { explainsDifference, rightFloat } from '@meradin/domain/shift/openingFloat';
import { useState } from 'react';
import { resolveOrderId } from '../../../api/outbox/ids/serverIds';
import { fetchXReport, type XReport } from '../../../api/shift/shiftReports';
import {
  correctFloat,
  isLocalShiftId,
  peekPriorShift,
  type Shift,
  shareDrawer,
} from '../../../api/shift/shifts';
import { createOnce } from '../../../api/write/once';
import { useT } from '../../../i18n/I18nProvider';
import { fmtChange } from '../../../kit/format/money';
import { useAttempt } from '../../../kit/load/useAttempt';
import { useTillMovements } from '../../movements/useTillMovements';
import { priorDrawerCount } from '../../open/openingFloat';
import { withManager } from '../../withManager';

interface Mend {
  text: string;
  send: (eventId: string) => Promise<unknown>;
}

/**
 * Offers to put the float right where it explains nearly all of what a count is off by: somebody had typed another one
 * than what lay there, or two tills had each counted the same drawer.
 */
export function useFloatMend(shift: Shift, report: XReport | null, difference: number | null) {
  const t = useT();
  const { busy, problem, attempt } = useAttempt({ failedKey: 'till.saveFailed' });
  const [once] = useState(createOnce);
  const moved = useTillMovements(shift.id);
  // Only the server knows what a shift that nobody has counted had left.
  const known = isLocalShiftId(shift.id) ? priorDrawerCount(peekPriorShift(shift.outlet_id)) : null;

  const floatText = (from: number, to: number) => `${t('closeShift.row.opening')} · ${fmtChange(from, to)}`;

  function find(): Mend | null {
    if (!report || difference === null) return null;
    const { opening_float: opening, left_before_minor: before = known, last_float_minor: last } = report;
    // Only the usual float lay there, or ten times as much, which was taken for a slip.
    const others = last === undefined ? [] : [last, opening * 10];
    const other = others.find((float) => explainsDifference(float - opening, difference));
    const right = rightFloat({ opening, before, difference }) ?? other ?? null;
    if (right !== null)
      return {
        text: t('closeShift.floatWasTpl', { amount: formatIDR(right) }),
        send: (id) =>
          withManager((approval) => correctFloat(shift, right, id, approval), floatText(opening, right)),
      };
    for (const { purpose, voided_at, device_id, created_at, amount } of moved ?? []) {
      if (purpose?.kind !== 'opening_float' || voided_at || !device_id) continue;
      // The first count holds.
      const twice = created_at === report.opened_at ? report.opening_float : amount;
      if (explainsDifference(-twice, difference))
        return {
          text: t('closeShift.floatTwiceTpl', { amount: formatIDR(twice) }),
          send: (id) =>
            withManager(
              (approval) => shareDrawer(shift.id, { device_id }, id, approval),
              floatText(twice, 0),
            ),
        };
    }
    return null;
  }

  const found = find();
  return {
    busy,
    problem,
    offer: found && {
      text: found.text,
      accept: () =>
        attempt(async () => {
          await once(found.text, found.send);
          await fetchXReport(resolveOrderId(shift.id));
        }),
    },
  };
}

import { useMemo } from 'react';
import type { ActiveTab } from '../../api/bills/tabsView';
import { resumeTab } from '../../bills/resumeTab';
import { UnitSheet } from '../../rental/unit/UnitSheet';
import type { UnitPage } from '../../rental/unit/unitPage';
import type { BillRoads } from '../../rental/unit/useUnitController';
import { closeSheet } from '../sheets';
import { useTillActions } from './actions';

/** The unit on which the guests of the order play. */
export function UnitOfOrder(unit: { tableId: string; page?: UnitPage }) {
  const { pay, billCheck } = useTillActions();
  const roads = useMemo((): BillRoads => {
    const first = (then?: () => void) => (bill: ActiveTab) => {
      closeSheet();
      // Of a unit that was started twice the other start has a bill of its own.
      resumeTab(bill);
      then?.();
    };
    return { order: first(), pay: first(pay), check: first(billCheck) };
  }, [pay, billCheck]);
  return <UnitSheet {...unit} roads={roads} onClose={closeSheet} />;
}

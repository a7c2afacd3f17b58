import { useMemo } from 'react';
import type { ActiveTab } from '../../api/bills/tabsView';
import { resumeTab } from '../../bills/resumeTab';
import { UnitSheet } from '../../rental/unit/UnitSheet';
import type { UnitPage } from '../../rental/unit/unitPage';
import type { BillRoads } from '../../rental/unit/useUnitController';
import { payBills } from '../pay/payBills';
import { closeSheet } from '../sheets';
import { useTillActions } from './actions';
import { beginForPlayer } from './beginForPlayer';

/** The unit on which the guests of the order play. */
export function UnitOfOrder(unit: { tableId: string; page?: UnitPage }) {
  const { pay, billCheck } = useTillActions();
  const roads = useMemo((): BillRoads => {
    const order = (bill: ActiveTab) => {
      closeSheet();
      // Of a unit that was started twice the other start has a bill of its own.
      resumeTab(bill);
    };
    return {
      order,
      orderAnew: (session, player) => {
        closeSheet();
        beginForPlayer(session, player);
      },
      pay: (...bills) => void payBills(bills, { take: order, pay }),
      check: (bill) => {
        order(bill);
        billCheck();
      },
    };
  }, [pay, billCheck]);
  return <UnitSheet {...unit} roads={roads} onClose={closeSheet} />;
}

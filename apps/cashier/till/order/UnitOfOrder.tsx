import { useMemo } from 'react';
import { getCart } from '../../cart/cartStore';
import { sessionsOnBill } from '../../rental/bill/playing';
import { UnitSheet } from '../../rental/unit/UnitSheet';
import { openUnitPage, type UnitPage } from '../../rental/unit/unitPage';
import type { BillRoads } from '../../rental/unit/useUnitController';
import { closeSheet, openSheet } from '../sheets';
import { useTillActions } from './actions';

/** Opens the unit on which the guests of the order play. */
export function openUnit(tableId: string, page?: UnitPage): void {
  if (page) openUnitPage(tableId, page);
  openSheet({ kind: 'unit', tableId, page });
}

/** Whoever plays takes the clock along. Answers false where nobody plays, and only the bill has to move. */
export function moveUnitOfOrder(): boolean {
  const { orderId, table } = getCart();
  const playing = sessionsOnBill(orderId).filter(({ status }) => status !== 'conflicted');
  const session = playing.find(({ table_id }) => table_id === table?.id) ?? playing[0];
  if (session) openUnit(session.table_id, 'move');
  return session !== undefined;
}

export function UnitOfOrder(unit: { tableId: string; page?: UnitPage }) {
  const { pay, billCheck } = useTillActions();
  const roads = useMemo((): BillRoads => {
    const first = (then?: () => void) => () => {
      closeSheet();
      then?.();
    };
    return { order: first(), pay: first(pay), check: first(billCheck) };
  }, [pay, billCheck]);
  return <UnitSheet {...unit} roads={roads} onClose={closeSheet} />;
}

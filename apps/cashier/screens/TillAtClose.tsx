import { useEffect } from 'react';
import { openView } from '../shell/currentView';
import { offerTillAtClose } from '../shift/close/bills/tillAtClose';
import { useClosingShift } from '../shift/close/isClosingShift';
import { openSheet } from '../till/sheets';
import { useBillRoads } from './useBillRoads';

/** Guests who want to leave pay before their shift is closed. Draws nothing. */
export function TillAtClose() {
  return useClosingShift() === 'running' ? <Roads /> : null;
}

function showParked() {
  openView('kasir');
  openSheet({ kind: 'parked' });
}

function Roads() {
  const { pay } = useBillRoads();
  useEffect(() => offerTillAtClose({ pay, showParked }), [pay]);
  return null;
}

import { useEffect } from 'react';
import { useClosingShift } from '../shift/close/isClosingShift';
import { offerPayAtClose } from '../shift/close/payAtClose';
import { useBillRoads } from './useBillRoads';

/** Guests who want to leave pay before their shift is closed. Draws nothing. */
export function PayAtClose() {
  return useClosingShift() === 'running' ? <Road /> : null;
}

function Road() {
  const { pay } = useBillRoads();
  useEffect(() => offerPayAtClose(pay), [pay]);
  return null;
}

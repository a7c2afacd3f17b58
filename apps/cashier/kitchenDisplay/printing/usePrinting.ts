import type { DeviceSelf } from '@meradin/wire/device/devices';
import { useEffect } from 'react';
import { useStore } from '../../platform/createStore';
import { isStationKnown, printOwnerPref, printStationsPref } from '../preferences';
import { type PrintProblem, printStatus, startKitchenPrintLoop } from './printLoop';

export interface Printing {
  /** The kitchen's own device prints its tickets. */
  isPrintedInKitchen: boolean;
  /** Nobody has said yet whether it is this one. */
  isAsked: boolean;
  isOn: boolean;
  problem: PrintProblem | null;
}

/** Prints the kitchen's tickets while this display is there for it. */
export function usePrinting(device: DeviceSelf | null, isPaired: boolean): Printing {
  const answer = printOwnerPref.use();
  const isPrintedInKitchen =
    isPaired && device?.uses_kds === true && device.kitchen_print_mode === 'kitchen_device';
  const isOn = isPrintedInKitchen && answer === '1';
  useEffect(() => (isOn ? startKitchenPrintLoop() : undefined), [isOn]);
  const { problem } = useStore(printStatus);
  // Renamed or removed since: nobody would get its tickets.
  const isGone = (printStationsPref.use() ?? []).some(
    (station) => !isStationKnown(station, device?.kitchen_stations ?? []),
  );
  return {
    isPrintedInKitchen,
    isAsked: isPrintedInKitchen && answer === '',
    isOn,
    problem: isOn ? (problem ?? (isGone ? 'station_gone' : null)) : null,
  };
}

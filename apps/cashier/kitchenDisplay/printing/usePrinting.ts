import type { DeviceSelf } from '@meradin/wire/device/devices';
import { useEffect } from 'react';
import { useStore } from '../../platform/createStore';
import { printOwnerPref } from '../preferences';
import { type PrintProblem, printStatus, startPrintLoop } from './printLoop';

/** Prints the kitchen's tickets while this display is there for it. */
export function usePrinting(device: DeviceSelf | null, isPaired: boolean) {
  const answer = printOwnerPref.use();
  const isPrintedInKitchen =
    isPaired && device?.uses_kds === true && device.kitchen_print_mode === 'kitchen_device';
  const isOn = isPrintedInKitchen && answer === '1';
  useEffect(() => (isOn ? startPrintLoop() : undefined), [isOn]);
  const { problem } = useStore(printStatus);
  return {
    isPrintedInKitchen,
    isAsked: isPrintedInKitchen && answer === '',
    problem: isOn ? problem : (null as PrintProblem | null),
  };
}

import { createStore, useStore } from '../platform/createStore';
import { NoShiftOpenError, tillHasNoShift } from './noShiftGuard';
import { getShiftGate } from './shiftGate';

type Answer = (isOpen: boolean) => void;

/** Who waits for a shift; the gate shows them the way to one. */
const waiting = createStore<readonly Answer[]>([], 'device');
export const useIsShiftNeeded = () => useStore(waiting).length > 0;

let isGateShown = false;

/** While it is drawn, the gate can be asked. Whoever comes in next has not asked for anything. */
export function takeShiftRequests(): () => void {
  isGateShown = true;
  return () => {
    isGateShown = false;
    answerShiftRequests(false);
  };
}

export function answerShiftRequests(isOpen: boolean): void {
  const answers = waiting.get();
  waiting.set([]);
  for (const answer of answers) answer(isOpen);
}

/** Before money moves: counts the drawer where nobody has, and answers false when the person goes back instead. */
export async function needShift(): Promise<boolean> {
  if (!isGateShown) return !tillHasNoShift();
  if (getShiftGate().state === 'active') return true;
  return new Promise((answer) => waiting.set((before) => [...before, answer]));
}

/** The same, for steps that have no other way to stop. */
export async function requireShift(): Promise<void> {
  if (!(await needShift())) throw new NoShiftOpenError();
}

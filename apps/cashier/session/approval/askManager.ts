import { createStore, useStore } from '../../platform/createStore';
import type { ManagerPinSheetProps } from './ManagerPinSheet';
import type { ManagerApproval } from './useManagerPin';

export type ManagerQuestion = Pick<
  ManagerPinSheetProps,
  'title' | 'subtitle' | 'lead' | 'requireOnline' | 'capability'
>;

interface Asked {
  question: ManagerQuestion;
  answer: (approval: ManagerApproval | null) => void;
}

const asked = createStore<Asked | null>(null);
export const useAskedManager = () => useStore(asked);

let hosts = 0;

/** For as long as something shows the questions. Whoever still waits afterwards has left the till. */
export function hostManagerQuestions(): () => void {
  hosts += 1;
  return () => {
    hosts -= 1;
    asked.get()?.answer(null);
  };
}

/** For steps that have no sheet of their own: opens one over the till. Null when nobody approved. */
export function askManager(question: ManagerQuestion = {}): Promise<ManagerApproval | null> {
  asked.get()?.answer(null);
  return new Promise((resolve) => {
    if (hosts === 0) return resolve(null);
    asked.set({
      question,
      answer: (approval) => {
        asked.set(null);
        resolve(approval);
      },
    });
  });
}

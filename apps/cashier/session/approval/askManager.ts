import { useStore } from '../../platform/createStore';
import { createQuestions } from './createQuestions';
import type { ManagerPinSheetProps } from './ManagerPinSheet';
import type { ManagerApproval } from './useManagerPin';

export interface ManagerQuestion
  extends Pick<ManagerPinSheetProps, 'title' | 'lead' | 'requireOnline' | 'capability' | 'endsWithPin'> {
  /** What is agreed to: whose it is, and "old → new". For many the PIN is the only look that anybody takes. */
  subtitle: string;
}

const questions = createQuestions<ManagerQuestion, ManagerApproval>();
export const useAskedManager = () => useStore(questions.asked);
export const hostManagerQuestions = questions.host;

/** Null when nobody approved. */
export const askManager = (question: ManagerQuestion): Promise<ManagerApproval | null> =>
  questions.ask(question);

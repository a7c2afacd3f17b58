import { useStore } from '../../platform/createStore';
import { createQuestions } from './createQuestions';
import type { ManagerPinSheetProps } from './ManagerPinSheet';
import type { ManagerApproval } from './useManagerPin';

export type ManagerQuestion = Pick<
  ManagerPinSheetProps,
  'title' | 'subtitle' | 'lead' | 'requireOnline' | 'capability' | 'endsWithPin'
>;

const questions = createQuestions<ManagerQuestion, ManagerApproval>();
export const useAskedManager = () => useStore(questions.asked);
export const hostManagerQuestions = questions.host;

/** Null when nobody approved. */
export const askManager = (question: ManagerQuestion = {}): Promise<ManagerApproval | null> =>
  questions.ask(question);

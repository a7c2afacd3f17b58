import { createStore } from '../../platform/createStore';

interface Asked<Question, Answer> {
  question: Question;
  answer: (given: Answer | null) => void;
}

/** For steps that have no sheet of their own: whatever hosts the questions shows them over the till. */
export function createQuestions<Question, Answer>() {
  const asked = createStore<Asked<Question, Answer> | null>(null, 'device');
  let hosts = 0;
  return {
    asked,
    /** For as long as something shows the questions. Whoever still waits afterwards has left the till. */
    host(): () => void {
      hosts += 1;
      return () => {
        hosts -= 1;
        asked.get()?.answer(null);
      };
    },
    /** Null when nobody agreed. */
    ask(question: Question): Promise<Answer | null> {
      asked.get()?.answer(null);
      return new Promise((resolve) => {
        if (hosts === 0) return resolve(null);
        asked.set({
          question,
          answer: (given) => {
            asked.set(null);
            resolve(given);
          },
        });
      });
    },
  };
}

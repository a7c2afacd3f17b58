interface Question<T> {
  about: string;
  changes: ((known: T) => T | undefined)[];
}

/**
 * Reads of lists that this till also changes by itself. What it changes while the server is being asked is changed in the
 * answer as well, which may be older: dropped whole, it would take along what other tills have changed.
 */
export function createQuestions<T>() {
  const open = new Set<Question<T>>();
  return {
    async ask(about: string, read: () => Promise<T>): Promise<T> {
      const question: Question<T> = { about, changes: [] };
      open.add(question);
      try {
        let answer: T = await read();
        for (const change of question.changes) {
          const changed = change(answer);
          if (changed !== undefined) answer = changed;
        }
        return answer;
      } finally {
        open.delete(question);
      }
    },
    /** `undefined` leaves an answer as it is. */
    change(about: string, change: (known: T) => T | undefined): void {
      for (const question of open) if (question.about === about) question.changes.push(change);
    },
  };
}

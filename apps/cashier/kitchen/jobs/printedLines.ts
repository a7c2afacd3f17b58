import { getStringSync, setStringSync } from '../../api/storage/fastStorage';
import { KITCHEN_PRINTED_JOBS_KEY } from '../../api/storage/keys';

const MOST_JOBS = 500;

/** By job, the latest last. */
function read(): [jobId: string, lineIds: string[]][] {
  try {
    const stored = JSON.parse(getStringSync(KITCHEN_PRINTED_JOBS_KEY) ?? '[]');
    return Array.isArray(stored) ? stored.filter((entry) => Array.isArray(entry?.[1])) : [];
  } catch {
    return [];
  }
}

export const printedLinesOf = (jobId: string): readonly string[] =>
  read().find(([id]) => id === jobId)?.[1] ?? [];

/** Outlives the program: the server offers a job again when it didn't hear that it was printed. */
export function notePrinted(jobId: string, lineIds: readonly string[], isPrinted: boolean): void {
  const known = printedLinesOf(jobId).filter((id) => !lineIds.includes(id));
  const others = read().filter(([id]) => id !== jobId);
  const entry: [string, string[]] = [jobId, isPrinted ? [...known, ...lineIds] : known];
  try {
    setStringSync(KITCHEN_PRINTED_JOBS_KEY, JSON.stringify([...others, entry].slice(-MOST_JOBS)));
  } catch (error) {
    console.warn('kitchen: what was printed was not stored', error);
  }
}

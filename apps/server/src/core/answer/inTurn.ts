/** Those who write right now, each with what else of theirs waits. */
const busy = new Map<string, (() => void)[]>();
// Tests may stop the clocks.
const soon = setImmediate;

/**
 * Everybody’s writes go one after the other, and between two of them whoever else has asked gets an answer: a till that
 * sends thousands keeps nobody else waiting.
 */
export async function inTurn<Result>(who: string, write: () => Result): Promise<Result> {
  const line = busy.get(who);
  if (line) await new Promise<void>((go) => line.push(go));
  else busy.set(who, []);
  try {
    return write();
  } finally {
    soon(callNext, who);
  }
}

function callNext(who: string): void {
  const go = busy.get(who)?.shift();
  if (go) go();
  else busy.delete(who);
}

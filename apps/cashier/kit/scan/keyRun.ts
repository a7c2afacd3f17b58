/** What a scanner needs for a character, by cable or by radio; no hand is as quick for a whole code. */
const USUAL_MS = 50;
/** A till that is busy hears of one key late. */
const LONGEST_GAP_MS = 120;

/** Collects the keys that follow each other as a scanner's do. */
export function createKeyRun() {
  let typed = '';
  let beganAt = 0;
  let lastAt = Number.NEGATIVE_INFINITY;
  const goesOn = (at: number) => at - lastAt < LONGEST_GAP_MS && at - beganAt < (typed.length + 1) * USUAL_MS;
  return {
    /** Answers whether it is the first of them. */
    add(key: string, at: number): boolean {
      const isQuick = goesOn(at);
      if (!isQuick) beganAt = at;
      typed = isQuick ? typed + key : key;
      lastAt = at;
      return typed.length === 1;
    },
    /** What was typed up to now, or nothing where a hand did. */
    end(at: number): string {
      const code = goesOn(at) ? typed : '';
      typed = '';
      return code;
    },
  };
}

const HAND_AT_MOST = 3;
/** A till that is busy hears of one key late: what follows a scanner's digits so soon belongs to them, too. */
const LATE_KEY_MS = 120;

/**
 * Keeps from a PIN what no hand types: the digits of a barcode scanner, or a pasted code, would count as wrong tries
 * and lock somebody out. Keys wait until it is certain that the burst stays short.
 */
export function createKeyBurstFilter<Key extends string>({
  gapMs,
  emit,
}: {
  /** Keys that are closer than this belong together. */
  gapMs: number;
  emit: (key: Key) => void;
}) {
  let held: Key[] = [];
  let lastAt = Number.NEGATIVE_INFINITY;
  let dropping = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const drop = () => {
    clearTimeout(timer);
    held = [];
  };
  const flush = () => {
    const keys = held;
    drop();
    for (const key of keys) emit(key);
  };
  return {
    push(key: Key, at = Date.now()): void {
      if (key === 'back') {
        flush();
        emit(key);
        return;
      }
      const isClose = at - lastAt < (dropping ? Math.max(gapMs, LATE_KEY_MS) : gapMs);
      lastAt = at;
      if (!isClose) {
        flush();
        dropping = false;
      }
      if (dropping) return;
      held.push(key);
      if (held.length > HAND_AT_MOST) {
        drop();
        dropping = true;
        return;
      }
      clearTimeout(timer);
      timer = setTimeout(flush, gapMs);
    },
    dispose: drop,
  };
}

import { useCallback, useLayoutEffect, useRef } from 'react';

/** Somebody who taps has looked a moment before. */
const LOOKED_MS = 600;

/**
 * Rows move when a colleague adds one further up: for a moment, a tap means what stood there before. `asked` says what
 * somebody looks for; rows that change with it are those that were wanted.
 */
export function useMeantRow<Row extends { id: string }>(rows: readonly Row[], asked: string) {
  const seen = useRef({ rows, asked, before: rows, at: 0 });
  useLayoutEffect(() => {
    const last = seen.current;
    if (last.rows === rows && last.asked === asked) return;
    const isMoving = Date.now() - last.at < LOOKED_MS;
    seen.current =
      last.asked === asked
        ? { rows, asked, before: isMoving ? last.before : last.rows, at: Date.now() }
        : { rows, asked, before: rows, at: 0 };
  }, [rows, asked]);
  return useCallback((tapped: Row): Row => {
    const { rows: now, before, at } = seen.current;
    const stood = Date.now() - at < LOOKED_MS && before[now.findIndex(({ id }) => id === tapped.id)];
    return (stood && now.find(({ id }) => id === stood.id)) || tapped;
  }, []);
}

import { useCallback, useEffect, useRef, useState } from 'react';

export interface Page<Row> {
  rows: readonly Row[];
  /** Leads to the next one; missing on the last. */
  next: string | undefined;
}

interface Further<Row> extends Page<Row> {
  isLoading: boolean;
  hasFailed: boolean;
}

/** A list that grows page by page. A new first page begins it anew, and what was still on its way then is dropped. */
export function usePages<Row>(first: Page<Row> | null, fetch: (cursor: string) => Promise<Page<Row>>) {
  const begin = useCallback(
    (): Further<Row> => ({ rows: first?.rows ?? [], next: first?.next, isLoading: false, hasFailed: false }),
    [first],
  );
  const [list, setList] = useState(begin);
  const request = useRef(0);
  useEffect(() => {
    request.current += 1;
    setList(begin());
  }, [begin]);

  const more = () => {
    if (!list.next || list.isLoading) return;
    const own = ++request.current;
    const isWanted = () => own === request.current;
    setList((before) => ({ ...before, isLoading: true, hasFailed: false }));
    fetch(list.next).then(
      ({ rows, next }) => {
        if (!isWanted()) return;
        setList((before) => ({ rows: [...before.rows, ...rows], next, isLoading: false, hasFailed: false }));
      },
      () => {
        if (isWanted()) setList((before) => ({ ...before, isLoading: false, hasFailed: true }));
      },
    );
  };
  /** Those that nobody has scrolled to yet as well. */
  const all = async (): Promise<readonly Row[]> => {
    const rows = [...list.rows];
    for (let { next } = list; next; ) {
      const page = await fetch(next);
      rows.push(...page.rows);
      next = page.next;
    }
    return rows;
  };
  return { ...list, more, all };
}

/*
 * Keeps the pages of an audit list that follow the first, together with the cursor, loading and
 * failure state that go with them. The caller passes the first page in and gets back only the
 * later events, so it has to put the two together itself. Calling more fetches the page behind the
 * cursor and appends it. A counter in a ref tells a current answer from one that came too late.
 */
import type { AuditEvent, AuditPage } from '@meradin/wire/reports/auditLog';
import { useCallback, useEffect, useRef, useState } from 'react';
import { type AuditFilter, fetchAuditPage } from '../../api/reports/lossReports';

interface Further {
  events: readonly AuditEvent[];
  cursor: string | undefined;
  isLoading: boolean;
  hasFailed: boolean;
}

/** The pages after the first one. A new first page begins them anew, and what was still on its way then is dropped. */
export function useAuditPages(filter: AuditFilter, first: AuditPage | null) {
  const begin = useCallback(
    (): Further => ({ events: [], cursor: first?.next_cursor, isLoading: false, hasFailed: false }),
    [first],
  );
  const [further, setFurther] = useState(begin);
  const request = useRef(0);
  useEffect(() => {
    // Counting up makes the number of any request still under way stale, so its answer can't add
    // events of the old list to the new one.
    request.current += 1;
    setFurther(begin());
  }, [begin]);

  const more = () => {
    const { cursor, isLoading } = further;
    // Without a first page, or after the last one, there is no cursor and nothing is fetched. A
    // failed page leaves its cursor in place, so calling more again asks for the same page.
    if (!cursor || isLoading) return;
    // Two calls within one render both see isLoading as false. Only the later number still matches
    // then, so the page isn't appended twice.
    const own = ++request.current;
    setFurther((before) => ({ ...before, isLoading: true, hasFailed: false }));
    fetchAuditPage(filter, cursor).then(
      (page) => {
        if (own !== request.current) return;
        setFurther((before) => ({
          events: [...before.events, ...page.events],
          cursor: page.next_cursor,
          isLoading: false,
          hasFailed: false,
        }));
      },
      () => {
        if (own === request.current)
          setFurther((before) => ({ ...before, isLoading: false, hasFailed: true }));
      },
    );
  };
  return { ...further, more };
}

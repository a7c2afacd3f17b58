import { type BoardColumn, boardColumns } from '@meradin/domain/booking/day/board';
import { useMemo, useRef } from 'react';
import { getPairedDeviceId } from '../../api/http/pairedDevice';
import type { DayFacts } from './ListPaper';

/** Everybody's day. Who isn't concerned by a change keeps the same column, and isn't drawn anew. */
export function useColumns(facts: DayFacts | null): readonly BoardColumn[] {
  const last = useRef(new Map<string, { text: string; column: BoardColumn }>());
  const { day, date, now } = facts ?? {};
  return useMemo(() => {
    if (!day || !date || now === undefined) return [];
    const columns = boardColumns(day, {
      date,
      nowMs: now,
      graceMin: day.settings?.no_show_grace_min ?? 10,
      ownBusy: null,
      ownDeviceId: getPairedDeviceId(),
      ownDeviceName: '',
    });
    const next = new Map(
      columns.map((column) => {
        const text = JSON.stringify(column);
        const before = last.current.get(column.staffId);
        return [column.staffId, before?.text === text ? before : { text, column }] as const;
      }),
    );
    last.current = next;
    // Who has the day off needs no room, unless somebody comes to them all the same.
    return [...next.values()]
      .map(({ column }) => column)
      .filter(({ working, serves, blocks }) => blocks.length > 0 || (working && serves));
  }, [day, date, now]);
}

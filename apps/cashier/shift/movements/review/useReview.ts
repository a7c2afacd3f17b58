/*
 * Turns pay-outs into questions grouped by note and sends an answer to the server as soon as it is
 * given. The rows and the set of split notes are the state; `groupRows` derives the questions from
 * both, and the open one is found by its key. `save` marks its rows as saving, folds the results
 * back in with `applyResults`, regroups, and then moves on or stays with what was not settled. A
 * saved purpose is remembered by note, so that `suggestFor` can offer it again in the same review.
 */
import type { MovementPurpose } from '@meradin/wire/shift/tillMovements';
import { useEffect, useMemo, useRef, useState } from 'react';
import { translateApiError } from '../../../api/http/translateApiError';
import { getOutlet } from '../../../api/outlet/outlets';
import { useReasonPresets } from '../../../api/outlet/reasonPresets';
import { getTillOutlet } from '../../../api/outlet/useTillOutlet';
import { classifyPayOuts } from '../../../api/shift/classifyPayOuts';
import { createOnce } from '../../../api/write/once';
import { useT } from '../../../i18n/I18nProvider';
import { useOneAtATime } from '../../../kit/load/oneAtATime';
import { reasonChoices } from '../reasons';
import { useExpenseCategories } from '../useExpenseCategories';
import {
  applyResults,
  groupRows,
  isOpen,
  leftOf,
  nextOpen,
  type ReviewItem,
  type ReviewRow,
  type UnclearPayOut,
} from './reviewRows';
import { suggestFor } from './suggest';

/** So long an answer can be seen before the next question comes. */
const PAUSE_MS = 600;

/** Asks about pay-outs, one note after the other; each answer is saved at once. */
export function useReview(
  outletId: string,
  payOuts: readonly UnclearPayOut[],
  startId: string | undefined,
  onSaved: () => void,
) {
  const t = useT();
  const categories = useExpenseCategories();
  const presets = useReasonPresets('pay_out');
  // Of several that are shown together, nobody knows which it was.
  const outlet = getOutlet(outletId) ?? getTillOutlet();
  const reasons = useMemo(
    () => reasonChoices('pay_out', presets ?? [], categories, t, outlet),
    [presets, categories, t, outlet],
  );
  // What is being explained stays in the list, whatever the server's own list says by then.
  const [rows, setRows] = useState<readonly ReviewRow[]>(() =>
    payOuts.map((payOut) => ({ ...payOut, status: payOut.purpose ? 'done' : 'pending' })),
  );
  // Notes are only added here, so a group that was once taken apart stays apart for the rest of
  // the review.
  const [split, setSplit] = useState<ReadonlySet<string>>(new Set());
  const items = useMemo(() => groupRows(rows, split), [rows, split]);
  // Worked out once: the question that holds `startId`, or else the first. With no pay-outs it is
  // undefined and nothing is open.
  const [openKey, setOpenKey] = useState(
    () => (items.find((item) => item.rows.some(({ id }) => id === startId)) ?? items[0])?.key,
  );
  const [session, setSession] = useState<ReadonlyMap<string, MovementPurpose>>(new Map());
  const [error, setError] = useState<string | null>(null);
  const [once] = useState(createOnce);
  // The move to the next question that is still to come. Whatever opens a question by hand must
  // clear it first, or the timer would jump away from there.
  const next = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(next.current), []);

  const open = items.find(({ key }) => key === openKey);

  const save = useOneAtATime(async (item: ReviewItem, purpose: MovementPurpose) => {
    const said = JSON.stringify(purpose);
    // Rows that somebody else has explained are not sent again. They also pass through
    // `applyResults` untouched, as that changes nothing but rows that are saving.
    const sent = item.rows.filter(({ status }) => status !== 'stale');
    // The same answer given twice sends nothing, while another purpose for rows that are done goes
    // out as a correction. `every` is true of an empty list too, so a question with nothing but
    // stale rows ends here.
    if (sent.every((row) => row.status === 'done' && JSON.stringify(row.purpose) === said)) return;
    clearTimeout(next.current);
    setError(null);
    const ids = new Set(sent.map(({ id }) => id));
    // Held in a variable because `rows` in this closure stays as it was after `setRows`, and
    // `applyResults` passes over rows that are not marked as saving.
    const saving = rows.map((row) => (ids.has(row.id) ? { ...row, status: 'saving' as const } : row));
    setRows(saving);
    try {
      // Sorted, so that the same pay-outs give the same key in whatever order they stand.
      const results = await once(
        [...ids].sort().join(),
        (client_event_id) => classifyPayOuts(sent, { purpose, client_event_id }),
        said,
      );
      const answered = applyResults(saving, results, purpose);
      const mine = answered.filter(({ id }) => ids.has(id));
      // Those of a group that fared differently each show how.
      const isTorn = item.rows.length > 1 && new Set(mine.map(({ status }) => status)).size > 1;
      // With three pay-outs of one note, two 'done' and one 'error' make two statuses, so the note
      // is split and there are three questions. Three times 'error' is one status, and the group
      // stays whole.
      const splitNow = isTorn ? new Set([...split, item.noteKey]) : split;
      setRows(answered);
      setSplit(splitNow);
      // One saved row is enough to remember the purpose and tell the caller. An empty note key is
      // not remembered, as pay-outs without words have nothing in common.
      if (mine.some(({ status }) => status === 'done')) {
        if (item.noteKey) setSession((before) => new Map(before).set(item.noteKey, purpose));
        onSaved();
      }
      // Grouped anew by hand, since `items` still shows the rows and the split from before the
      // answer.
      const after = groupRows(answered, splitNow);
      // What somebody else said, or the server refused, has to be read first.
      const isRead = mine.every(({ status }) => status === 'done');
      // Looked up by row id, because the key of a group no longer exists once its note has been
      // split.
      const mineNow = after.find(
        ({ status, rows: of }) => status !== 'done' && of.some(({ id }) => ids.has(id)),
      );
      // What is not settled opens at once, without the pause. When no other question is open, the
      // timer sets the key to undefined and the review has nothing open.
      if (!isRead) setOpenKey(mineNow?.key);
      else next.current = setTimeout(() => setOpenKey(nextOpen(after, item.key)?.key), PAUSE_MS);
    } catch (failure) {
      // Back to the rows from before, so a correction that failed shows its former answer again.
      setRows(rows);
      setError(translateApiError(failure, t, 'pg.kat.failed'));
    }
  });

  return {
    items,
    open,
    show: (key: string) => {
      clearTimeout(next.current);
      setError(null);
      setOpenKey(key);
    },
    // Stays on the open question where there is no other, while `goOn` then leaves nothing open.
    skip: () => open && setOpenKey((nextOpen(items, open.key) ?? open).key),
    goOn: () => setOpenKey(nextOpen(items, openKey)?.key),
    canSkip: open !== undefined && nextOpen(items, open.key) !== undefined,
    separate: (item: ReviewItem) => {
      setSplit((before) => new Set([...before, item.noteKey]));
      // The key of the group goes with the split, so the first of its rows is opened by its own
      // key.
      setOpenKey(`r:${item.rows[0]!.id}`);
    },
    suggestion: open && isOpen(open) ? suggestFor(open, { session, reasons, categories, outlet }) : undefined,
    left: leftOf(items),
    categories,
    error,
    save,
  };
}

export type Review = ReturnType<typeof useReview>;

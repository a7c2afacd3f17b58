import { addAmounts } from '@meradin/domain/money/amounts';
import { noteKey } from '@meradin/domain/shift/payOuts';
import type { EarlierPurpose, MovementPurpose } from '@meradin/wire/shift/tillMovements';
import type { ClassifyResult } from '../../../api/shift/classifyPayOuts';

/** Cash that left the drawer without a word on what for. */
export interface UnclearPayOut {
  id: string;
  reason: string;
  amount: number;
  seq: number;
  at: string;
  actorName: string;
  hasPhoto: boolean;
  /** What cash with the same note was for the last time. */
  earlier?: EarlierPurpose | undefined;
  /** What somebody has said before, where that is to be changed. */
  purpose?: MovementPurpose | undefined;
}

/** 'stale': somebody else has explained it meanwhile. */
export type RowStatus = 'pending' | 'saving' | 'done' | 'stale' | 'error';

export interface ReviewRow extends UnclearPayOut {
  status: RowStatus;
  errorCode?: string | undefined;
}

/** One question: a pay-out, or all of them with the same note. */
export interface ReviewItem {
  key: string;
  /** "" where the note has no words. */
  noteKey: string;
  note: string;
  rows: readonly ReviewRow[];
  status: RowStatus;
  amount: number;
}

export const isOpen = ({ status }: { status: RowStatus }): boolean =>
  status === 'pending' || status === 'error';

/** `split` holds the notes whose pay-outs are asked about one by one. */
export function groupRows(rows: readonly ReviewRow[], split: ReadonlySet<string>): ReviewItem[] {
  const groups = new Map<string, ReviewRow[]>();
  for (const row of rows) {
    const key = noteKey(row.reason);
    const group = key && !split.has(key) ? `g:${key}` : `r:${row.id}`;
    groups.set(group, [...(groups.get(group) ?? []), row]);
  }
  return [...groups].map(([group, ofGroup]) => ({
    key: ofGroup.length > 1 ? group : `r:${ofGroup[0]!.id}`,
    noteKey: noteKey(ofGroup[0]!.reason),
    note: ofGroup[0]!.reason.trim(),
    rows: ofGroup,
    status: statusOf(ofGroup),
    amount: addAmounts(ofGroup.map(({ amount }) => amount)),
  }));
}

function statusOf(rows: readonly ReviewRow[]): RowStatus {
  const telling = (['saving', 'error', 'pending'] as const).find((status) =>
    rows.some((row) => row.status === status),
  );
  return telling ?? (rows.every(({ status }) => status === 'stale') ? 'stale' : 'done');
}

/** What the server made of the rows that were sent. */
export const applyResults = (
  rows: readonly ReviewRow[],
  results: readonly ClassifyResult[],
  purpose: MovementPurpose,
): ReviewRow[] =>
  rows.map((row) => {
    if (row.status !== 'saving') return row;
    const result = results.find(({ till_movement_id }) => till_movement_id === row.id);
    if (!result) return { ...row, status: 'pending' };
    const { status, seq } = result;
    if (status === 'ok') return { ...row, status: 'done', purpose, seq: seq ?? row.seq + 1 };
    if (status === 'classification_changed') return { ...row, status: 'stale', seq: seq ?? row.seq };
    return { ...row, status: 'error', errorCode: status };
  });

/** The next question after this one, from the top again at the end. */
export function nextOpen(items: readonly ReviewItem[], key: string | undefined): ReviewItem | undefined {
  const at = items.findIndex((item) => item.key === key);
  return [...items.slice(at + 1), ...items.slice(0, at + 1)].find((item) => isOpen(item) && item.key !== key);
}

const isLeft = (item: { status: RowStatus }) => isOpen(item) || item.status === 'saving';

export const leftOf = (items: readonly ReviewItem[]) => ({
  count: items.filter(isLeft).length,
  amount: addAmounts(items.flatMap(({ rows }) => rows.filter(isLeft).map(({ amount }) => amount))),
});

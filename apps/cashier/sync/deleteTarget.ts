import type { OutboxEntry } from '../api/outbox/queue/entry';
import type { Translate } from '../i18n/translate';
import { fmtIDR } from '../kit/format/money';
import { entryAmountMinor, entryTitle } from './entryTexts';
import { attendanceRejectedBody, attendanceRejectedTitleFor, isAttendanceEntry } from './syncErrorCopy';

/** What a person is about to delete for good. */
export interface DeleteTarget {
  kind: 'one' | 'all';
  entries: readonly OutboxEntry[];
}

/** An entry goes with those that were written under the same id, and with the photo and the link of its receipt. */
export const deleteTargetFor = (entry: OutboxEntry, shown: readonly OutboxEntry[]): DeleteTarget => ({
  kind: 'one',
  entries: [entry, ...shown.filter((other) => other !== entry && belongsTo(entry, other))],
});

const belongsTo = (entry: OutboxEntry, other: OutboxEntry): boolean =>
  (other.clientEventId === entry.clientEventId && other.kind !== entry.kind) ||
  (other.kind === 'receiptPhoto' && other.target.clientEventId === entry.clientEventId) ||
  (other.kind === 'receiptLink' && entry.kind === 'closeAndPay' && other.orderId === entry.localOrderId);

/** Stops at the first that is no longer there, and answers how many have gone. */
export async function deleteOne(
  { entries }: DeleteTarget,
  cancel: (entry: OutboxEntry) => Promise<boolean>,
): Promise<number> {
  let gone = 0;
  for (const entry of entries) {
    if (!(await cancel(entry))) break;
    gone += 1;
  }
  return gone;
}

export interface DeleteSheetCopy {
  title: string;
  subtitle?: string;
  body: string;
  confirm: string;
}

export function deleteSheetCopy({ kind, entries }: DeleteTarget, t: Translate): DeleteSheetCopy {
  const confirm = t('sync.confirmDeleteCta');
  if (kind === 'all') {
    const n = entries.length;
    return { title: t('sync.delete.titleAllTpl', { n }), body: t('sync.delete.bodyAllTpl', { n }), confirm };
  }
  const first = entries[0];
  const titles = entries.map((entry) => entryTitle(entry, t)).join(' + ');
  if (first && entries.every(isAttendanceEntry)) {
    return {
      title: attendanceRejectedTitleFor(first, t),
      subtitle: titles,
      body: attendanceRejectedBody(first, t),
      confirm: t('sync.attendance.delete'),
    };
  }
  const amount = entries.map(entryAmountMinor).find((minor) => minor !== null && minor > 0);
  return {
    title: t('sync.delete.title'),
    subtitle: amount ? `${titles} · ${fmtIDR(amount)}` : titles,
    body: t('sync.delete.body'),
    confirm,
  };
}

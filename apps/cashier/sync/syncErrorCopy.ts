import { errorStatus, isNetworkFailure, isNotFromApi } from '../api/http/errors';
import { knownErrorCopy } from '../api/http/translateApiError';
import type { OutboxEntry, OutboxEntryKind } from '../api/outbox/queue/entry';
import type { Translate } from '../i18n/translate';

/** A device that was removed from its outlet: what was not booked because of it. */
const REVOKED: Partial<Record<OutboxEntryKind, string>> = {
  sale: 'sync.err.deviceRevoked',
  closeAndPay: 'sync.err.deviceRevokedClose',
  titipanCollect: 'sync.err.deviceRevokedTitipan',
  partialPayment: 'sync.err.deviceRevokedPayment',
  refundOrder: 'sync.err.deviceRevokedRefund',
  expense: 'sync.err.deviceRevokedExpense',
};

/** Marks that the outbox leaves in an entry's error, looked for in this order. */
const BEFORE_CODES: [mark: string, key: string][] = [
  ['loyalty_program_inactive', 'sync.err.loyaltyProgramInactive'],
  ['discount_limit_exceeded', 'sync.err.discountLimitExceeded'],
  ['checkin_needs_manager', 'sync.err.checkinNeedsManager'],
  ['order_already_closed', 'sync.err.paidElsewhere'],
  ['receipt_photo_parent_parked', 'sync.err.receiptPhotoParentParked'],
  ['outbox: the picture', 'sync.err.photoGone'],
  // Its usual text asks to correct a form, and here is none.
  ['[invalid_request]', 'sync.err.invalid'],
];
const AFTER_CODES: [mark: string, key: string][] = [
  ['not yet synced', 'sync.err.parentNotSynced'],
  ['not synced', 'sync.err.parentNotSynced'],
  ['not_synced', 'sync.err.parentNotSynced'],
  ['waiting_for_member_sync', 'sync.err.waitingForMemberSync'],
  ['waiting_for_owner_or_manager', 'sync.err.waitingForOwnerOrManager'],
  ['waiting_for_previous_shift_close', 'sync.err.waitingForShiftClose'],
];

const BY_STATUS: Partial<Record<number, string>> = {
  400: 'sync.err.invalid',
  401: 'sync.err.unauthorized',
  403: 'error.code.forbidden',
  404: 'sync.err.notFound',
  409: 'sync.err.conflict',
  422: 'sync.err.invalid',
  429: 'sync.err.rateLimited',
};

/** Why an entry was refused or still waits, for a person at the till. */
export function syncErrorCopy(error: string, t: Translate, kind?: OutboxEntryKind): string {
  const marked = (marks: typeof BEFORE_CODES) => marks.find(([mark]) => error.includes(mark))?.[1];
  if (error.includes('device_revoked')) {
    return t((kind && REVOKED[kind]) ?? 'sync.err.deviceRevokedOther');
  }
  const early = marked(BEFORE_CODES);
  if (early) return t(early);
  const known = knownErrorCopy(error, t);
  if (known) return known;
  const late = marked(AFTER_CODES);
  if (late) return t(late);
  if (isNotFromApi(error)) return t('sync.err.server');
  const status = errorStatus(error);
  if (status !== null) return t(BY_STATUS[status] ?? (status >= 500 ? 'sync.err.server' : 'error.generic'));
  return t(hadNoAnswer(error) ? 'error.code.network' : 'error.generic');
}

/** Each browser has words of its own for it; a request's text without a status always means it. */
const hadNoAnswer = (error: string) => isNetworkFailure(error) || error.startsWith('api ');

export const isAttendanceEntry = ({ kind }: Pick<OutboxEntry, 'kind'>) => kind === 'attendancePunch';

const isReport = (entry: OutboxEntry) => entry.kind === 'attendancePunch' && entry.route === 'report';

export const attendanceRejectedTitleFor = (entry: OutboxEntry, t: Translate): string =>
  t(isReport(entry) ? 'sync.attendance.reportRejectedTitle' : 'sync.attendance.rejectedTitle');

export const attendanceRejectedBody = (entry: OutboxEntry, t: Translate): string =>
  t(isReport(entry) ? 'sync.attendance.reportRejectedBody' : 'sync.attendance.rejectedBody');

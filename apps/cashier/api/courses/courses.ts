/*
 * Keeps the course enrolments of each outlet in a file cache and sends changes to them to the
 * server. `refreshCourses` reads the whole list, and `followCourses` ties that read to the
 * `members_changed` signal and to acknowledged outbox writes. The calls that enrol, change or
 * settle don't edit the cache themselves, so what they did shows there only after a later read.
 */
import type {
  CourseChange,
  CourseEnrolment,
  CourseList,
  NameFee,
  NewCourseEnrolment,
  RemindAnswer,
  SettleCoursePayment,
} from '@meradin/wire/courses/courses';
import type { Static } from 'typebox';
import { createScopedFileCache } from '../cache/fileCache';
import { followCopy } from '../cache/followCopy';
import { apiFetch, apiSend } from '../http/client';
import { subscribeAcked } from '../outbox/ids/memos';
import { onCatalogStreamSignal } from '../stream/streamSignals';
import { newClientEventId } from '../write/clientEventId';

const cache = createScopedFileCache<CourseList>({
  name: 'kursus',
  field: 'courses',
  scopeKey: 'outletId',
  // A null value passes through `?.` as undefined and is refused like one without a list of
  // enrolments.
  isPayload: (value): value is CourseList => Array.isArray((value as CourseList | null)?.enrolments),
});

export const peekCourses = cache.peek;
export const subscribeCourses = cache.subscribe;

export const refreshCourses = (outletId: string): Promise<void> =>
  cache.refresh(outletId, () =>
    apiFetch<CourseList>(`/v1/kursus/sync?${new URLSearchParams({ outlet_id: outletId })}`),
  );

/** Keeps who comes to an outlet's courses, and what they have paid, as the server has it. */
export const followCourses = followCopy(cache, refreshCourses, (read) => [
  onCatalogStreamSignal('members_changed', read),
  subscribeAcked(read),
]);

const path = '/v1/kursus/enrolments';
export const enrolInCourse = (body: NewCourseEnrolment): Promise<CourseEnrolment> =>
  apiSend('POST', path, body);
/**
 * Takes the id of the enrolment, not that of the member or the course.
 */
export const changeCourse = (id: string, change: CourseChange): Promise<CourseEnrolment> =>
  apiSend('PATCH', `${path}/${encodeURIComponent(id)}`, change);
/** Says whose month a fee has paid. */
export const nameFee = (body: Static<typeof NameFee>): Promise<void> =>
  apiSend('POST', '/v1/kursus/billing/link', body);
/** A month that was paid twice counts for another one, or is dealt with. */
export const settleCoursePayment = (body: SettleCoursePayment): Promise<void> =>
  apiSend('POST', '/v1/kursus/billing/move', body);
/**
 * Each call makes a new event id, so a second call is a new event even for the same payers.
 */
export const remindPayers = (outlet_id: string, payer_ids: string[]): Promise<RemindAnswer> =>
  apiSend('POST', '/v1/kursus/tagihan/remind', { outlet_id, payer_ids, client_event_id: newClientEventId() });

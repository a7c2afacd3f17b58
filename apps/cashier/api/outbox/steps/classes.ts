import { sendEntry } from '../drainRequest';
import type { DrainOutcome } from '../outcome';
import type { EntryOf } from '../queue/entry';
import { type DrainStep, notYetSynced } from '../step';
import { settled } from './settled';

/** `customerId` is whom the write is about, where it names someone. */
async function sendClassWrite(
  entry: EntryOf<'kelasEnrolment' | 'kelasEnrolmentCancel' | 'kelasAttendance'>,
  action: string,
  body: object,
  customerId?: string | null,
): Promise<DrainOutcome> {
  const orphan = customerId ? notYetSynced('customer', customerId) : null;
  const path = `/v1/class-sessions/${encodeURIComponent(entry.classSessionId)}/${action}`;
  return orphan ?? settled(sendEntry(entry, 'POST', path, body));
}

export const drainKelasEnrolment: DrainStep<'kelasEnrolment'> = (entry) =>
  sendClassWrite(entry, 'enrolments', entry.body, entry.body.customer_id);

export const drainKelasEnrolmentCancel: DrainStep<'kelasEnrolmentCancel'> = (entry) => {
  const { clientEventId, enrolmentId, at } = entry;
  const action = `enrolments/${encodeURIComponent(enrolmentId)}/cancel`;
  return sendClassWrite(entry, action, { client_event_id: clientEventId, at });
};

export const drainKelasAttendance: DrainStep<'kelasAttendance'> = (entry) =>
  sendClassWrite(entry, 'attendance', entry.mark, entry.mark.walk_in?.customer_id);

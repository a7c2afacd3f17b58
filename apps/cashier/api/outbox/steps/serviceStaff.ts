import type { PutStaffAnswer, StaffDay } from '@meradin/wire/service/serviceStaff';
import { markStaffWriteNotApplied } from '../../team/notAppliedStaffWrites';
import { failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import type { DrainOutcome } from '../outcome';
import type { OutboxEntry } from '../queue/entry';
import { acked, type DrainStep } from '../step';

const urlOf = ({ staffId }: { staffId: string }) => `/v1/service-staff/${encodeURIComponent(staffId)}`;

/** Whoever changed somebody hears when others have changed the same since, and that counts. */
async function told(entry: OutboxEntry, request: Promise<PutStaffAnswer>): Promise<DrainOutcome> {
  try {
    const answer = await request;
    if (answer?.applied === false) markStaffWriteNotApplied(entry.clientEventId, answer.staff.name);
    return acked;
  } catch (error) {
    return failureOutcome(error);
  }
}

export const drainServiceStaffPut: DrainStep<'serviceStaffPut'> = (entry) =>
  told(entry, sendEntry(entry, 'PUT', urlOf(entry), entry.body));

export const drainServiceStaffArchive: DrainStep<'serviceStaffArchive'> = (entry) =>
  told(entry, sendEntry(entry, 'POST', `${urlOf(entry)}/archive`));

export const drainServiceStaffRestore: DrainStep<'serviceStaffRestore'> = (entry) =>
  told(entry, sendEntry(entry, 'POST', `${urlOf(entry)}/restore`));

export const drainServiceStaffDay: DrainStep<'serviceStaffDay'> = (entry) => {
  const body = {
    business_date: entry.businessDate,
    status: entry.status,
    until: entry.until || undefined,
  } satisfies StaffDay;
  return told(entry, sendEntry(entry, 'PUT', `${urlOf(entry)}/day`, body));
};

export const drainServiceStaffDayClear: DrainStep<'serviceStaffDayClear'> = (entry) => {
  const date = encodeURIComponent(entry.businessDate);
  return told(entry, sendEntry(entry, 'DELETE', `${urlOf(entry)}/day?business_date=${date}`));
};

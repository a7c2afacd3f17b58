import type { PutStaffAnswer, StaffDay } from '@meradin/wire/service/serviceStaff';
import { markStaffWriteNotApplied } from '../../team/notAppliedStaffWrites';
import { failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import { acked, type DrainStep } from '../step';
import { settled } from './settled';

const urlOf = ({ staffId }: { staffId: string }) => `/v1/service-staff/${encodeURIComponent(staffId)}`;

export const drainServiceStaffPut: DrainStep<'serviceStaffPut'> = async (entry) => {
  try {
    const answer = await sendEntry<PutStaffAnswer>(entry, 'PUT', urlOf(entry), entry.body);
    if (answer?.applied === false) markStaffWriteNotApplied(entry.clientEventId, entry.body.name);
    return acked;
  } catch (error) {
    return failureOutcome(error);
  }
};

export const drainServiceStaffArchive: DrainStep<'serviceStaffArchive'> = (entry) =>
  settled(sendEntry(entry, 'POST', `${urlOf(entry)}/archive`));

export const drainServiceStaffRestore: DrainStep<'serviceStaffRestore'> = (entry) =>
  settled(sendEntry(entry, 'POST', `${urlOf(entry)}/restore`));

export const drainServiceStaffDay: DrainStep<'serviceStaffDay'> = (entry) => {
  const body = {
    business_date: entry.businessDate,
    status: entry.status,
    until: entry.until || undefined,
  } satisfies StaffDay;
  return settled(sendEntry(entry, 'PUT', `${urlOf(entry)}/day`, body));
};

export const drainServiceStaffDayClear: DrainStep<'serviceStaffDayClear'> = (entry) => {
  const date = encodeURIComponent(entry.businessDate);
  return settled(sendEntry(entry, 'DELETE', `${urlOf(entry)}/day?business_date=${date}`));
};

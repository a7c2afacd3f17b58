import { enqueue } from '../api/outbox/queue/queue';
import { createStaff, StaffCreateError } from '../api/team/createStaff';
import { newClientEventId } from '../api/write/clientEventId';
import { newWrite } from '../api/write/newWrite';
import { contactOf, type NewPerson } from './newPerson';

export type AddedStaff = { kind: 'added'; id: string } | { kind: 'queued' };

/** Adds someone to the staff; without a connection as soon as there is one. Fails with a `StaffCreateError`. */
export async function addStaff(person: NewPerson, clientEventId = newClientEventId()): Promise<AddedStaff> {
  const body = {
    displayName: person.name.trim(),
    role: person.role,
    pin: person.pin,
    outletIds: [...person.outletIds],
    ...contactOf(person),
  };
  try {
    const { id } = await createStaff({ ...body, clientEventId });
    return { kind: 'added', id };
  } catch (error) {
    if (!(error instanceof StaffCreateError) || error.code !== 'network') throw error;
    // Under the same id: the server may have the person already.
    await enqueue({
      kind: 'createStaff',
      ...newWrite(clientEventId),
      localUserId: `staff-local-${clientEventId}`,
      body,
    });
    return { kind: 'queued' };
  }
}

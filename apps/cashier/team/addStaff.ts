import { newClientEventId } from '../api/clientEventId';
import { createStaff, StaffCreateError } from '../api/createStaff';
import { newWrite } from '../api/newWrite';
import { enqueue } from '../api/outbox/queue';
import { type NewPerson, readContact } from './newPerson';

/** Adds someone to the staff; without a connection as soon as there is one. Fails with a `StaffCreateError`. */
export async function addStaff(
  person: NewPerson,
  clientEventId = newClientEventId(),
): Promise<'added' | 'queued'> {
  const body = {
    displayName: person.name.trim(),
    role: person.role,
    pin: person.pin,
    outletIds: [...person.outletIds],
    ...readContact(person.contact),
  };
  try {
    await createStaff({ ...body, clientEventId });
    return 'added';
  } catch (error) {
    if (!(error instanceof StaffCreateError) || error.code !== 'network') throw error;
    // Under the same id: the server may have the person already.
    await enqueue({
      kind: 'createStaff',
      ...newWrite(clientEventId),
      localUserId: `staff-local-${clientEventId}`,
      body,
    });
    return 'queued';
  }
}

import { useRef, useState } from 'react';
import { patchStaff } from '../api/team/staffWrites';
import { inviteMember } from '../api/team/teamMembers';
import { newClientEventId } from '../api/write/clientEventId';
import { useLocale } from '../i18n/I18nProvider';
import { useAttempt } from '../kit/load/useAttempt';
import { type AddedStaff, addStaff } from './addStaff';
import type { InvitationOutcome } from './InvitationNews';
import { blankPerson, contactOf, type NewPerson, namesakeOf } from './newPerson';
import { isBusinessRole } from './teamRoles';
import type { TeamView } from './teamView';

export type Added = AddedStaff | { kind: 'invited'; outcome: InvitationOutcome };

/** Someone on their way into the team: who they are, their PIN, and what became of it. */
export function useAddPerson(view: TeamView, outletIds: readonly string[], onAdded: () => void) {
  const locale = useLocale();
  const [person, setPerson] = useState(() => blankPerson(outletIds));
  const [step, setStep] = useState<'who' | 'pin'>('who');
  const [added, setAdded] = useState<Added | null>(null);
  const { busy, error, setError, attempt } = useAttempt();
  // A try whose answer got lost is the same person when it is repeated.
  const eventId = useRef(newClientEventId());
  const isInvited = isBusinessRole(person.role);
  const namesake = namesakeOf(person, view);

  const change = (part: Partial<NewPerson>) => {
    eventId.current = newClientEventId();
    setError(null);
    setPerson((now) => ({ ...now, ...part }));
  };

  const save = () =>
    attempt(async () => {
      if (isInvited) {
        const { role, name: displayName } = person;
        const contact = contactOf(person);
        // The server knows by their number who has opened the link.
        if (namesake && person.isNamesake) {
          const { email, phoneE164: phone_e164 } = contact ?? {};
          await patchStaff(namesake.id, { ...(email && { email }), ...(phone_e164 && { phone_e164 }) });
        }
        const { businessId } = view;
        const outcome = await inviteMember({ businessId, role, displayName, ...contact, locale });
        setAdded({ kind: 'invited', outcome });
      } else {
        setAdded(await addStaff(person, eventId.current));
      }
      onAdded();
    });

  return { person, change, step, setStep, isInvited, namesake, added, busy, error, save };
}

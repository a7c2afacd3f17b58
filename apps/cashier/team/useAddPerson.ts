import { useRef, useState } from 'react';
import { inviteMember } from '../api/team/teamMembers';
import { newClientEventId } from '../api/write/clientEventId';
import { useCurrentLang } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { useAttempt } from '../kit/load/useAttempt';
import { type AddedStaff, addStaff } from './addStaff';
import { blankPerson, contactOf, type NewPerson } from './newPerson';
import { isBusinessRole } from './teamRoles';

export type Added =
  | AddedStaff
  /** `url` may be passed on by hand. */
  | { kind: 'invited'; url?: string };

/** Someone on their way into the team: who they are, their PIN, and what became of it. */
export function useAddPerson(businessId: string, outletIds: readonly string[], onAdded: () => void) {
  const locale = langToLocale(useCurrentLang());
  const [person, setPerson] = useState(() => blankPerson(outletIds));
  const [step, setStep] = useState<'who' | 'pin'>('who');
  const [added, setAdded] = useState<Added | null>(null);
  const { busy, error, setError, attempt } = useAttempt();
  // A try whose answer got lost is the same person when it is repeated.
  const eventId = useRef(newClientEventId());
  const isInvited = isBusinessRole(person.role);

  const change = (part: Partial<NewPerson>) => {
    eventId.current = newClientEventId();
    setError(null);
    setPerson((now) => ({ ...now, ...part }));
  };

  const save = () =>
    attempt(async () => {
      if (isInvited) {
        const { role, name: displayName } = person;
        const sent = await inviteMember({ businessId, role, displayName, ...contactOf(person), locale });
        setAdded({ kind: 'invited', url: sent.accept_url });
      } else {
        setAdded(await addStaff(person, eventId.current));
      }
      onAdded();
    });

  return { person, change, step, setStep, isInvited, added, busy, error, save };
}

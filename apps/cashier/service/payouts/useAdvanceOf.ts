/*
 * Looks one person up in the list of all advances, and again whenever the drawer changes. The
 * result is 0 before the first answer and for whoever is not listed; a failed read keeps the last
 * number.
 */
import { useEffect, useState } from 'react';
import { fetchStaffAdvances } from '../../api/shift/staffAdvances';
import { onCatalogStreamSignal } from '../../api/stream/streamSignals';
import type { ServicePerson } from '../people/useServiceStaff';

/** What somebody has taken out of a drawer in advance and not brought back. */
export function useAdvanceOf({ id, user_id }: ServicePerson): number {
  const [owed, setOwed] = useState(0);
  useEffect(() => {
    let isGone = false;
    const read = () =>
      fetchStaffAdvances().then(
        (people) => {
          // An entry with a user account is compared by that account alone, even if it has a
          // service_staff_id too.
          const theirs = people.find(({ staff_user_id, service_staff_id }) =>
            staff_user_id ? staff_user_id === user_id : service_staff_id === id,
          );
          // An answer that comes after the cleanup may be about the person shown before, so it is
          // dropped.
          if (!isGone) setOwed(theirs?.balance_minor ?? 0);
        },
        () => undefined,
      );
    void read();
    const end = onCatalogStreamSignal('drawer_changed', () => void read());
    return () => {
      isGone = true;
      end();
    };
  }, [id, user_id]);
  return owed;
}

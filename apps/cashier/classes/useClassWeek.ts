import { addDays } from '@meradin/domain/schedule/businessDay';
import type { KelasSession } from '@meradin/wire/classes/classes';
import { useCallback, useEffect, useMemo, useSyncExternalStore } from 'react';
import { loadClassDays, peekClassDays, refreshClassWeek, subscribeClassDays } from '../api/classes/classes';
import { getCachedCustomerById } from '../api/customers/customersCache';
import { subscribeOnlineStatus } from '../api/online/onlineStatus';
import { subscribeAcked } from '../api/outbox/ids/memos';
import { listOwnEntries } from '../api/outbox/queue/counts';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import { useOutboxValue } from '../api/outbox/useOutboxValue';
import { onCatalogStreamSignal } from '../api/stream/streamSignals';
import { allOf } from '../platform/allOf';
import { isClassWrite, type PlaceNames, withWrites } from './withWrites';

const NONE: readonly OutboxEntry[] = [];

export const mondayOf = (day: string): string =>
  addDays(day, -((new Date(`${day}T00:00:00Z`).getUTCDay() + 6) % 7));

/** The classes of the week in which a day lies, with what waits on this device. Missing while nothing is known. */
export function useClassWeek(outletId: string, day: string) {
  const monday = mondayOf(day);
  const reload = useCallback(() => void refreshClassWeek(outletId, monday), [outletId, monday]);
  useEffect(() => {
    void loadClassDays(outletId).then(reload);
    const ends = [
      subscribeAcked(reload),
      onCatalogStreamSignal('kelas_changed', reload),
      subscribeOnlineStatus((status) => status === 'online' && reload()),
    ];
    return allOf(ends);
  }, [outletId, reload]);
  const days = useSyncExternalStore(subscribeClassDays, () => peekClassDays(outletId));
  const entries = useOutboxValue(listOwnEntries, NONE);
  return useMemo(() => {
    const writes = entries.filter(isClassWrite);
    const sessionsOn = (date: string): readonly KelasSession[] | undefined =>
      days?.[date]?.map((session) => withWrites(session, writes, namesOf));
    return { monday, sessionsOn, reload };
  }, [days, entries, monday, reload]);
}

const namesOf: PlaceNames = ({ customer_id, guest_name = '' }) => ({
  name: (customer_id && getCachedCustomerById(customer_id)?.name) || guest_name,
  paid_with: '',
  sessions_left: null,
});

import { useCallback, useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import type { ShownBooking, ShownDay } from '../../api/booking/bookingOverlay';
import { keepOpened, peekBooking, readBooking, subscribeBookings } from '../../api/booking/bookings';
import { useLocale } from '../../i18n/I18nProvider';
import { useRetryWhenBack } from '../../kit/load/useRetryWhenBack';
import { namedServices } from './namedServices';

export interface ChosenBooking {
  booking: ShownBooking | undefined;
  /** It couldn't be read. */
  isMissing: boolean;
  retry: () => void;
}

/** The booking that somebody has opened, of whatever day: it stays, also when that day is over. */
export function useChosenBooking(
  outletId: string,
  id: string | null,
  day: ShownDay | undefined,
): ChosenBooking {
  const known = useSyncExternalStore(subscribeBookings, () => (id ? peekBooking(outletId, id) : undefined));
  const shown = id ? day?.bookings.find((booking) => booking.id === id) : undefined;
  const [failedId, setFailed] = useState<string | null>(null);
  useEffect(() => {
    if (known) keepOpened(known);
  }, [known]);
  const isElsewhere = day !== undefined && shown === undefined;
  const retry = useCallback(() => {
    if (!id) return;
    readBooking(id).then(
      () => setFailed(null),
      () => setFailed(id),
    );
  }, [id]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: whatever changes at the outlet may concern it.
  useEffect(() => {
    if (isElsewhere) retry();
  }, [isElsewhere, retry, day]);
  const locale = useLocale();
  const booking = useMemo(() => shown ?? (known && namedServices(known, locale)), [shown, known, locale]);
  const isMissing = !booking && failedId === id;
  useRetryWhenBack(isMissing, retry);
  return { booking, isMissing, retry };
}

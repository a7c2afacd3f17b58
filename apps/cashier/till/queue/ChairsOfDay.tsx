import { seatedVisits } from '@meradin/domain/booking/day/seated';
import { jadwalNavShown } from '@meradin/domain/outlet/serviceFeatures';
import { useMemo } from 'react';
import { clockNow } from '../../api/http/serverClock';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useBookingBoard } from '../../booking/schedule/useBookingBoard';
import { openVisitBill } from '../../booking/visit/openVisitBill';
import { promisedTotal } from '../../booking/visit/visitTotal';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { ChairRow } from '../../service/chairs/ChairRow';
import type { SeatedVisit } from '../../service/chairs/chairs';
import { setSellMode } from '../../service/queue/queueMode';
import { noteChairTap } from '../useCustomerOfToday';
import { openQueueTicket } from './openQueueTicket';
import { useVisitPaid } from './useVisitPaid';

/** The chairs with whoever sits there, also by appointment. */
export function ChairsOfDay({ scrolls }: { scrolls?: boolean }) {
  const t = useT();
  const toast = useToast();
  const outlet = useTillOutlet();
  const outletId = outlet?.id ?? '';
  const { day } = useBookingBoard(outletId, { enabled: jadwalNavShown(outlet) });
  useVisitPaid(day);
  const seated = useMemo(() => (day ? seatedVisits(day, clockNow()) : []), [day]);
  const visits = useMemo(
    () =>
      seated.map(
        ({ booking, staffId, lines, sinceMs, untilMs }): SeatedVisit => ({
          bookingId: booking.id,
          staffId,
          customer: booking.contact_name,
          sinceMs,
          untilMs,
          amount: promisedTotal(lines, outlet),
        }),
      ),
    [seated, outlet],
  );
  return (
    <ChairRow
      scrolls={scrolls}
      visits={visits}
      onTaken={() => {
        noteChairTap();
        setSellMode('sell');
      }}
      onCalled={(entry, person) => openQueueTicket(outletId, entry, person)}
      onVisit={(id) => {
        const booking = seated.find((each) => each.booking.id === id)?.booking;
        if (booking && openVisitBill(booking)) toast.show(t('till.putAside'));
      }}
    />
  );
}

import { localDate } from '@meradin/domain/booking/day/board';
import { liveLinesOf } from '@meradin/domain/booking/day/types';
import { addAmounts } from '@meradin/domain/money/amounts';
import { moduleState } from '@meradin/domain/outlet/moduleState';
import { useMemo } from 'react';
import { clockNow } from '../../api/http/serverClock';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useBookingBoard } from '../../booking/schedule/useBookingBoard';
import { openVisitBill } from '../../booking/visit/openVisitBill';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { ChairRow } from '../../service/chairs/ChairRow';
import type { SeatedVisit } from '../../service/chairs/chairs';
import { setSellMode } from '../../service/queue/queueMode';
import { openQueueTicket } from './openQueueTicket';

/** The chairs with whoever sits there, also by appointment. */
export function ChairsOfDay({ scrolls }: { scrolls?: boolean }) {
  const t = useT();
  const toast = useToast();
  const outlet = useTillOutlet();
  const outletId = outlet?.id ?? '';
  const { day } = useBookingBoard(outletId, { enabled: moduleState(outlet, 'booking') === 'on' });
  const arrived = useMemo(() => {
    const today = day && localDate(clockNow(), day.utc_offset_min);
    return (day?.bookings ?? []).filter(
      ({ status, starts_at }) =>
        status === 'arrived' && localDate(Date.parse(starts_at), day!.utc_offset_min) === today,
    );
  }, [day]);
  const visits = useMemo(
    () =>
      arrived.flatMap((booking): SeatedVisit[] => {
        const lines = liveLinesOf(booking);
        // Whoever comes early or late is done so much sooner or later.
        const late = booking.arrived_at ? Date.parse(booking.arrived_at) - Date.parse(booking.starts_at) : 0;
        return [...new Set(lines.flatMap(({ staff_id }) => staff_id ?? []))].map((staffId) => {
          const own = lines.filter(({ staff_id }) => staff_id === staffId);
          return {
            ...{ bookingId: booking.id, staffId, customer: booking.contact_name },
            untilMs: late + Math.max(...own.map(({ ends_at }) => Date.parse(ends_at))),
            amount: addAmounts(own.map(({ price_snapshot_minor }) => price_snapshot_minor)),
          };
        });
      }),
    [arrived],
  );
  return (
    <ChairRow
      scrolls={scrolls}
      visits={visits}
      onTaken={() => setSellMode('sell')}
      onCalled={(entry, person) => openQueueTicket(outletId, entry, person)}
      onVisit={(id) => {
        const booking = arrived.find((each) => each.id === id);
        if (booking && openVisitBill(booking)) toast.show(t('till.putAside'));
      }}
    />
  );
}

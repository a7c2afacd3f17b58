import type { ServiceBooking, SetBookingStatus } from '@meradin/wire/booking/bookings';
import { useState } from 'react';
import { alreadyArrivedOf, arriveBookingOnline } from '../../api/booking/bookings';
import { markServiceBooking } from '../../api/booking/bookingWrites';
import { apiErrorCode } from '../../api/http/errors';
import { getPairedDeviceId } from '../../api/http/pairedDevice';
import { createOnce } from '../../api/write/once';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { clockAt } from '../../kit/format/clock';
import { UNDO_MS } from '../../kit/toast/undoMs';
import { useToast } from '../../kit/toast/useToast';
import { translateBookingError } from '../bookingError';
import { leavePaper, schedule } from '../schedule/scheduleStore';

type Mark = Pick<SetBookingStatus, 'to' | 'reassign' | 'guests'>;

const once = createOnce();
const running = new Set<string>();

/** Says that a customer came, or didn't. One press is enough; which one is running is told by the booking's id. */
export function useVisit() {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const [busyId, setBusy] = useState<string | null>(null);
  // Their money has gone back or was kept: somebody has to know that before they are welcomed.
  const [settledId, setSettled] = useState<string | null>(null);

  async function mark(
    booking: Pick<ServiceBooking, 'id' | 'contact_name'>,
    { to, ...more }: Mark,
    force = false,
  ) {
    const { id, contact_name: name } = booking;
    if (running.has(id)) return;
    running.add(id);
    setBusy(id);
    const { paper } = schedule.get();
    try {
      const send = async (client_event_id: string) => {
        if (!force) return (await markServiceBooking(id, client_event_id, { to, ...more })).kind;
        const device_id = getPairedDeviceId() ?? undefined;
        await arriveBookingOnline(id, { client_event_id, device_id, force, ...more });
        return 'answered';
      };
      if ((await once(id, send, to)) === 'queued') toast.show(t('booking.datang.queued'), { wrap: true });
      if (to === 'arrived') leavePaper(paper, { kind: 'booking', id });
      else if (to === 'no_show') {
        toast.show(t('booking.cancel.noShowDone', { name }), {
          ms: UNDO_MS,
          action: { label: t('reservasi.undo'), onPress: () => void mark(booking, { to: 'booked' }) },
        });
      }
    } catch (error) {
      if (apiErrorCode(error) === 'booking_dp_already_settled') setSettled(id);
      const first = alreadyArrivedOf(error);
      if (!first) {
        toast.show(translateBookingError(error, t), { tone: 'danger', wrap: true });
        return;
      }
      const till = first.deviceName || t('booking.datang.claimedOther');
      const said = { name, till, time: clockAt(first.at, locale) };
      toast.show(t('booking.datang.claimed', said), { wrap: true });
    } finally {
      running.delete(id);
      setBusy(null);
    }
  }
  return { mark, busyId, settledId };
}

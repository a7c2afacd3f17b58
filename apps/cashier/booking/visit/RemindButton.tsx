/*
 * Shows a button that writes a reminder to the customer, or nothing if the booking can't be
 * reminded.
 */
import type { ServiceBooking } from '@meradin/wire/booking/bookings';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { useToast } from '../../kit/toast/useToast';
import { canRemind, remind } from './remind';

/** Nothing for whoever left no number. */
export function RemindButton({ booking, utcOffsetMin }: { booking: ServiceBooking; utcOffsetMin: number }) {
  const t = useT();
  const toast = useToast();
  if (!canRemind(booking)) return null;
  // The failure is caught here, as the press doesn't wait for the result and the error would
  // otherwise go unhandled.
  const write = () =>
    remind(booking, utcOffsetMin).catch(() =>
      toast.show(t('booking.remindFailed'), { tone: 'warn', wrap: true }),
    );
  return (
    <GhostButton testID="bk-remind" icon={I.Chat} onPress={() => void write()}>
      {t('booking.list.remind')}
    </GhostButton>
  );
}

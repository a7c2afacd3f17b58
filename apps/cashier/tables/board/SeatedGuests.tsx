import type { TableBooking } from '@meradin/domain/booking/holds';
import { StyleSheet, View } from 'react-native';
import { setReservationStatus } from '../../api/booking/reservations';
import { useWaitlist } from '../../api/booking/useGuestLists';
import { setWaitlistStatus } from '../../api/booking/waitlist';
import { translateApiError } from '../../api/http/translateApiError';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useToast } from '../../kit/toast/useToast';

/** Until guests order, they may have been the wrong ones, and they may leave again. */
export function SeatedGuests(props: { outletId: string; booking: TableBooking; onDone: () => void }) {
  const t = useT();
  const toast = useToast();
  const id = props.booking.reservationId;
  const hasWaited = useWaitlist(props.outletId)?.some((entry) => entry.id === id);
  const change = useOneAtATime((work: () => Promise<unknown>) =>
    work().then(props.onDone, (error) => toast.show(translateApiError(error, t), { tone: 'warn' })),
  );
  if (hasWaited) {
    return (
      <GhostButton onPress={() => void change(() => setWaitlistStatus(id, 'waiting'))}>
        {t('reservasi.waitAgain')}
      </GhostButton>
    );
  }
  return (
    <View style={styles.pair}>
      <GhostButton style={styles.half} onPress={() => void change(() => setReservationStatus(id, 'booked'))}>
        {t('reservasi.notHere')}
      </GhostButton>
      <GhostButton
        style={styles.half}
        onPress={() => void change(() => setReservationStatus(id, 'completed'))}
      >
        {t('reservasi.gone')}
      </GhostButton>
    </View>
  );
}

const styles = StyleSheet.create({ pair: { flexDirection: 'row', gap: 8 }, half: { flex: 1 } });

import { seatedVisits } from '@meradin/domain/booking/day/seated';
import { useMemo, useSyncExternalStore } from 'react';
import { View } from 'react-native';
import { applyBookingOverlay, pendingBookingWrites } from '../../../api/booking/bookingOverlay';
import { peekBookings, subscribeBookings } from '../../../api/booking/bookings';
import { clockNow } from '../../../api/http/serverClock';
import { outletDayAt } from '../../../api/outlet/outlets';
import { serviceFacts } from '../../../catalog/serviceFacts';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { I } from '../../../kit/icons/I';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { openView } from '../../../shell/currentView';
import { NoteRow } from '../../NoteRow';
import { endCloseShift } from '../isClosingShift';
import { useTillAtClose } from './tillAtClose';

/** Who came by appointment has no bill yet that would stand among the open ones. */
export function SeatedNote({ outletId }: { outletId: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const till = useTillAtClose();
  const read = () => peekBookings(outletId, outletDayAt(outletId, clockNow()));
  const day = useSyncExternalStore(subscribeBookings, read, read);
  const names = useMemo(() => {
    if (!day) return [];
    const now = applyBookingOverlay(day, pendingBookingWrites(), serviceFacts);
    return [...new Set(seatedVisits(now, clockNow()).map(({ booking }) => booking.contact_name))];
  }, [day]);
  if (names.length === 0) return null;
  return (
    <View style={{ gap: 8 }}>
      <NoteRow
        tone={theme.tonesGold}
        icon={I.Calendar}
        text={t('closeShift.seatedTpl', { n: names.length, names: names.join(', ') })}
      />
      {till && (
        <GhostButton
          onPress={() => {
            openView('jadwal');
            endCloseShift();
          }}
        >
          {t('closeShift.showSchedule')}
        </GhostButton>
      )}
    </View>
  );
}

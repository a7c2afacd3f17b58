import type { Reservation } from '@meradin/wire/booking/reservations';
import type { WaitlistEntry } from '@meradin/wire/booking/waitlist';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { SegmentedTabs } from '../kit/controls/SegmentedTabs';
import { I } from '../kit/icons/I';
import { ModalCloseButton } from '../kit/modal/ModalCloseButton';
import { SkeletonRows } from '../kit/settings/SkeletonRows';
import { MutedText } from '../kit/text/Text';
import type { BoardTable } from '../tables/board/useTablesBoard';
import { changeDesk, newGuest, useDesk } from './desk';
import { expectedToday } from './guestLists';
import { PastReservations } from './lists/PastReservations';
import { ReservationList } from './lists/ReservationList';
import { Waitlist } from './lists/Waitlist';
import { dayOffsetMin } from './openingHours';
import type { SeatCandidate } from './seatPlan';

/** Whoever receives guests: who has reserved, and who waits. */
export function GuestDesk(props: {
  outletId: string;
  reservations: readonly Reservation[] | null;
  waiting: readonly WaitlistEntry[] | null;
  places: readonly BoardTable[];
  kindOf?: ((tableId: string) => string) | undefined;
  now: number;
  onSeat: (guest: SeatCandidate, place: BoardTable) => void;
}) {
  const t = useT();
  const { tab } = useDesk();
  const { reservations, waiting, now } = props;
  const expected = reservations && expectedToday(reservations, now, dayOffsetMin(props.outletId));
  const rows = tab === 'reservation' ? reservations : waiting;
  return (
    <View testID="guest-desk" style={styles.desk}>
      <View style={styles.head}>
        <View style={styles.tabs}>
          <SegmentedTabs
            fullWidth
            value={tab}
            onChange={(next) => changeDesk({ tab: next })}
            segments={[
              { id: 'reservation', label: t('reservasi.title'), count: expected ?? undefined },
              { id: 'waitlist', label: t('reservasi.waitlist'), count: waiting?.length },
            ]}
          />
        </View>
        <ModalCloseButton
          accessibilityLabel={t('common.close')}
          onPress={() => changeDesk({ isOpen: false })}
        />
      </View>
      <ScrollView style={styles.list} contentContainerStyle={styles.content}>
        {rows === null ? (
          <SkeletonRows rows={4} height={64} />
        ) : rows.length === 0 ? (
          <MutedText style={styles.none}>
            {t(tab === 'reservation' ? 'reservasi.none' : 'reservasi.noneWaiting')}
          </MutedText>
        ) : tab === 'reservation' ? (
          <ReservationList
            outletId={props.outletId}
            rows={reservations ?? []}
            places={props.places}
            kindOf={props.kindOf}
            now={now}
            onSeat={props.onSeat}
          />
        ) : (
          <Waitlist rows={waiting ?? []} now={now} />
        )}
        {tab === 'reservation' && rows !== null && <PastReservations outletId={props.outletId} now={now} />}
      </ScrollView>
      <GhostButton icon={I.Plus} onPress={() => newGuest(tab)} style={styles.add}>
        {t(tab === 'reservation' ? 'reservasi.new' : 'reservasi.newWaiting')}
      </GhostButton>
    </View>
  );
}

const styles = StyleSheet.create({
  desk: { flex: 1, minHeight: 0, gap: 8 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  tabs: { flex: 1, minWidth: 0 },
  list: { flex: 1, minHeight: 0 },
  content: { paddingBottom: 16 },
  none: { paddingVertical: 40, fontSize: 15, lineHeight: 21, textAlign: 'center' },
  add: { minHeight: 52 },
});

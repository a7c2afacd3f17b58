import { isExpected } from '@meradin/domain/booking/day/types';
import { StyleSheet, View } from 'react-native';
import type { ShownBooking } from '../../api/booking/bookingOverlay';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText } from '../../kit/text/Text';
import { openPaper } from '../schedule/scheduleStore';
import { leftKey } from './LeavePart';
import { RemindButton } from './RemindButton';
import type { useVisit } from './useVisit';

/** What else can be done about a visit, beside what comes next. */
export function VisitActions(props: {
  booking: ShownBooking;
  utcOffsetMin: number;
  now: number;
  /** Something is left to be paid ahead, and may be taken here. */
  canPayAhead: boolean;
  mark: ReturnType<typeof useVisit>['mark'];
  onOpen: (part: 'pay' | 'edit' | 'cancel' | 'leave') => void;
}) {
  const t = useT();
  const isOnline = useOnlineStatus() === 'online';
  const { booking, mark, onOpen } = props;
  if (booking.status === 'arrived') {
    const isOver = (booking.paid_guests?.length ?? 0) > 0 || Date.parse(booking.ends_at) < props.now;
    return (
      <View style={styles.actions}>
        {isOver && (
          <GhostButton testID="bk-left" onPress={() => onOpen('leave')}>
            {t(leftKey(booking))}
          </GhostButton>
        )}
        {booking.order_id === null && (
          <Press
            testID="bk-undo-arrive"
            onPress={() => void mark(booking, { to: 'booked' })}
            style={styles.undo}
          >
            <SubText style={styles.undoText}>{t('booking.datang.undo')}</SubText>
          </Press>
        )}
      </View>
    );
  }
  if (!isExpected(booking)) return null;
  return (
    <View style={styles.actions}>
      <RemindButton booking={booking} utcOffsetMin={props.utcOffsetMin} />
      {props.canPayAhead && (
        <GhostButton testID="bk-take-dp" icon={I.Cash} onPress={() => onOpen('pay')}>
          {t('booking.list.takeDp')}
        </GhostButton>
      )}
      <GhostButton
        testID="bk-move"
        icon={I.Swap}
        disabled={!isOnline}
        onPress={() => openPaper({ kind: 'move', id: booking.id })}
      >
        {t('booking.move.title')}
      </GhostButton>
      <GhostButton icon={I.Pencil} disabled={!isOnline} onPress={() => onOpen('edit')}>
        {t('reservasi.change')}
      </GhostButton>
      <GhostButton testID="bk-cancel" tone="danger" onPress={() => onOpen('cancel')}>
        {t('booking.cancel.title')}
      </GhostButton>
    </View>
  );
}

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingTop: 12 },
  undo: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 8 },
  undoText: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});

/*
 * Deals with a member's change whose outcome is unknown, from finding it to asking the server and
 * telling the cashier. A booked payout continues here with the drawer and the hand-over message,
 * since the failed save never got that far.
 */
import { useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  type MemberWrite,
  openWriteOf,
  settleMemberWrite,
  subscribeMemberWrites,
} from '../../api/customers/memberWrites';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtCount } from '../../kit/format/count';
import { fmtIDR } from '../../kit/format/money';
import { useAttempt } from '../../kit/load/useAttempt';
import { Note } from '../../kit/settings/Note';
import { useToast } from '../../kit/toast/useToast';
import { receiptActions } from '../../payment/receiptActions';

/**
 * The snapshot is the id rather than the write, because `useSyncExternalStore` compares snapshots
 * by identity: a string stays equal between calls, whereas a newly built object would render
 * without end. The write itself is read after that.
 */
export function useOpenWrite(memberId: string): MemberWrite | undefined {
  const id = () => openWriteOf(memberId)?.clientEventId;
  return useSyncExternalStore(subscribeMemberWrites, id) ? openWriteOf(memberId) : undefined;
}

/** Nobody knows yet whether a change was booked: until somebody asks, nothing else is changed for this member. */
export function OpenWriteNote(props: { name: string; write: MemberWrite; onSettled: () => void }) {
  const t = useT();
  const toast = useToast();
  const { write, onSettled } = props;
  // If asking fails, the outcome is as unknown as before: a warning appears, and `onSettled` isn't
  // called.
  const { busy, attempt } = useAttempt({
    textOf: (_failure, t) => t('correction.stillUnknown'),
    inToast: { tone: 'warn' },
  });
  const isOffline = useOnlineStatus() === 'offline';
  // Amounts taken away may be negative, and the note names only their size: −5,000 reads as 5,000.
  const amount =
    write.action === 'points' ? fmtCount(Math.abs(write.amount)) : fmtIDR(Math.abs(write.amount));

  const ask = () =>
    attempt(async () => {
      const isBooked = await settleMemberWrite(write.customerId);
      // In these two actions the member is owed cash, but only if the booking went through. The
      // write's own id goes to the drawer, as there is no reply to take one from.
      if (isBooked && ['stored-value/cash-out', 'stored-value/void'].includes(write.action)) {
        receiptActions.get().kickDrawer?.(write.clientEventId);
        toast.show(t('saldo.handOverTpl', { amount, name: props.name }), { tone: 'success', ms: 8000 });
      } else {
        toast.show(t(isBooked ? 'correction.booked' : 'correction.notBooked'), {
          tone: isBooked ? 'success' : 'warn',
        });
      }
      // Reached for both answers, booked or not, since either one ends the uncertainty.
      onSettled();
    });
  return (
    <View style={styles.note}>
      <Note>{t('correction.uncertainTpl', { amount })}</Note>
      <GhostButton disabled={isOffline || busy} onPress={() => void ask()}>
        {t('saldo.makeSure')}
      </GhostButton>
    </View>
  );
}

const styles = StyleSheet.create({ note: { gap: 8 } });

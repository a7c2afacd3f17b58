/*
 * Pays one person and offers to undo it in the toast. The payout goes out under an event id that
 * is kept after an unclear failure, so that a second press repeats the same payout, and is
 * replaced once the payout went through or the balance turned out to be another. Paying and
 * undoing share one attempt and its busy state, and both have the balances read again.
 */
import { useRef, useState } from 'react';
import { apiErrorCode, isApiErrorLike } from '../../api/http/errors';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { type PayoutBalance, payStaff, undoPayout } from '../../api/service/staffPayouts';
import { newClientEventId } from '../../api/write/clientEventId';
import { createOnce } from '../../api/write/once';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useAttempt } from '../../kit/load/useAttempt';
import { useToast } from '../../kit/toast/useToast';
import { useSignedInStaffId } from '../../session/approval/useManagerPin';
import { useShift } from '../../shift/ShiftContext';
import type { ServicePerson } from '../people/useServiceStaff';
import type { Payouts } from './usePayouts';

/** Pays one person, once, however often somebody presses. */
export function usePayOne(person: ServicePerson, balance: PayoutBalance, payouts: Payouts) {
  const t = useT();
  const toast = useToast();
  const outletId = useTillPairing()?.outletId ?? '';
  const actorUserId = useSignedInStaffId();
  const { shift } = useShift();
  // The shift of this till goes first, then the one the server named with the balances. If both
  // are missing it is null, and hasDrawer is false.
  const drawerOf = shift?.id ?? payouts.drawerShiftId;
  const { busy, attempt } = useAttempt({ failedKey: 'payouts.failed', inToast: true });
  // A ref, as the id has to outlive renders and be replaced without causing one.
  const eventId = useRef(newClientEventId());
  const [once] = useState(createOnce);

  /** The wrong person was pressed. */
  const undo = (id: string) =>
    attempt(async () => {
      await once(id, (client_event_id) => undoPayout(id, { client_event_id }, payouts.approval));
      toast.show(t('payouts.undoneTpl', { name: person.shortName }), { tone: 'success' });
      void payouts.reload();
    });

  // Resolves to true only when payStaff succeeded, so the caller can tell whether to go on. A
  // changed balance is dealt with here and gives false.
  const pay = async (amount: number, fromDrawer: boolean): Promise<boolean> => {
    let isPaid = false;
    await attempt(async () => {
      try {
        const paid = await payStaff({
          clientEventId: eventId.current,
          outletId,
          balance,
          amount,
          actorUserId,
          shiftId: fromDrawer ? drawerOf : null,
          name: person.shortName,
          approval: payouts.approval,
        });
        eventId.current = newClientEventId();
        // Undoing needs the id of the payout, so the toast has no button when payStaff returns
        // none.
        toast.show(t('payouts.paidTpl', { name: person.shortName, amount: fmtIDR(amount) }), {
          tone: 'success',
          ...(paid && { action: { label: t('payouts.undoNow'), onPress: () => void undo(paid.id) } }),
        });
        void payouts.reload();
        isPaid = true;
      } catch (error) {
        const isOther = apiErrorCode(error) === 'payout_balance_changed';
        // What is owed now is another payout.
        if (isOther) eventId.current = newClientEventId();
        // Also to ask for the manager's PIN again, once that has run out.
        void payouts.reload();
        // Everything but a changed balance goes on to attempt, with the event id left as it was
        // for the next press.
        if (!isOther) throw error;
        // An error that carries no balance gives undefined, which is not 0, so it is reported as
        // changed and not as nothing left.
        const text = owedNow(error) === 0 ? 'payouts.nothingLeftTpl' : 'payouts.changedTpl';
        toast.show(t(text, { name: person.shortName }), { tone: 'warn', wrap: true });
      }
    });
    return isPaid;
  };
  // worksHere looks at this till's own shift alone, so hasDrawer can be true while it is false.
  return { pay, isBusy: busy, hasDrawer: drawerOf !== null, worksHere: Boolean(shift) };
}

/** What the server says is left by now. */
const owedNow = (error: unknown): number | undefined =>
  isApiErrorLike(error)
    ? (error.body as { balance?: PayoutBalance } | null | undefined)?.balance?.owed_minor
    : undefined;

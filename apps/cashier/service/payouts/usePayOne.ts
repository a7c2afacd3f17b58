import { useRef, useState } from 'react';
import { apiErrorCode, isApiErrorLike } from '../../api/http/errors';
import { translateApiError } from '../../api/http/translateApiError';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { type PayoutBalance, payStaff } from '../../api/service/staffPayouts';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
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
  const drawerOf = shift?.id ?? payouts.drawerShiftId;
  const [isBusy, setBusy] = useState(false);
  const eventId = useRef(newClientEventId());

  const pay = async (amount: number, fromDrawer: boolean): Promise<boolean> => {
    if (isBusy) return false;
    setBusy(true);
    try {
      await payStaff({
        ...{ clientEventId: eventId.current, outletId, balance, amount, actorUserId },
        ...{ shiftId: fromDrawer ? drawerOf : null, name: person.shortName },
        approval: payouts.approval,
      });
      eventId.current = newClientEventId();
      toast.show(t('payouts.paidTpl', { name: person.shortName, amount: fmtIDR(amount) }), {
        tone: 'success',
      });
      void payouts.reload();
      return true;
    } catch (error) {
      const isOther = apiErrorCode(error) === 'payout_balance_changed';
      // What is owed now is another payout.
      if (isOther) eventId.current = newClientEventId();
      // Also to ask for the manager's PIN again, once that has run out.
      void payouts.reload();
      toast.show(
        isOther
          ? t(owedNow(error) === 0 ? 'payouts.nothingLeftTpl' : 'payouts.changedTpl', {
              name: person.shortName,
            })
          : translateApiError(error, t, 'payouts.failed'),
        { tone: isOther ? 'warn' : 'danger', wrap: true },
      );
      return false;
    } finally {
      setBusy(false);
    }
  };
  return { pay, isBusy, hasDrawer: drawerOf !== null, worksHere: Boolean(shift) };
}

/** What the server says is left by now. */
const owedNow = (error: unknown): number | undefined =>
  isApiErrorLike(error)
    ? (error.body as { balance?: PayoutBalance } | null | undefined)?.balance?.owed_minor
    : undefined;

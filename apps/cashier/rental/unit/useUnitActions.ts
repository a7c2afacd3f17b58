import { useMemo } from 'react';
import { findActiveTab } from '../../api/bills/tabsCache';
import type { ActiveTab } from '../../api/bills/tabsView';
import { translateApiError } from '../../api/http/translateApiError';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { isLive } from '../session/reading';
import { rentalNow } from '../session/rentalStore';
import { revertStop, undoRentalEvent } from '../session/rentalUndo';
import { type RentalEvent, sendRentalEvent, stopRental } from '../session/rentalWrites';

/** What leads from the board to the till, which alone takes orders and money. */
export interface BillRoads {
  /** Goes on with what the guests eat and drink. */
  order: (bill: ActiveTab) => void;
  pay: (bill: ActiveTab) => void;
}

export interface UnitActions {
  pause: (session: RentalSession) => void;
  resume: (session: RentalSession) => void;
  addTime: (session: RentalSession, minutes: number) => void;
  /** The guest was asked whether they play on. */
  ask: (session: RentalSession) => void;
  stillPlaying: (session: RentalSession) => void;
  stopAndPay: (session: RentalSession) => void;
  playOn: (session: RentalSession) => void;
  pay: (session: RentalSession) => void;
  order: (session: RentalSession) => void;
}

let isActing = false;

/** What can be done with a running unit. Nothing here waits for the network; what fails says so. */
export function useUnitActions(codeOf: (tableId: string) => string, roads: BillRoads): UnitActions {
  const t = useT();
  const toast = useToast();
  return useMemo(() => {
    /** One thing at a time: a second press is the same one. */
    const act = async (work: () => Promise<unknown>) => {
      if (isActing) return;
      isActing = true;
      try {
        await work();
      } catch (error) {
        toast.show(translateApiError(error, t, 'rental.actionFailed'), { tone: 'danger' });
      } finally {
        isActing = false;
      }
    };
    const tell = (session: RentalSession, type: RentalEvent['type'], fields: object = {}) =>
      sendRentalEvent(session.id, { type, device_time: rentalNow(session.outlet_id), ...fields });
    const withBill = (session: RentalSession, go: (bill: ActiveTab) => void) => {
      const bill = session.order_id && findActiveTab(session.order_id);
      if (bill) go(bill);
      else toast.show(t('rental.billGone'), { tone: 'warn' });
    };
    return {
      pause: (session) => void act(() => tell(session, 'pause', { reason: '', reason_code: 'no_reason' })),
      resume: (session) => void act(() => tell(session, 'resume')),
      ask: (session) => void act(() => tell(session, 'ask')),
      stillPlaying: (session) => void act(() => tell(session, 'still_playing')),
      addTime: (session, minutes) =>
        void act(async () => {
          const eventId = await tell(session, 'extend', { minutes });
          toast.show(t('rental.toast.addedTpl', { code: codeOf(session.table_id), n: minutes }), {
            tone: 'success',
            action: {
              label: t('rental.toast.undo'),
              onPress: () =>
                void act(() =>
                  undoRentalEvent(session.id, eventId, session.alarm_at, rentalNow(session.outlet_id)),
                ),
            },
          });
        }),
      stopAndPay: (session) =>
        void act(async () => {
          if (isLive(session)) await stopRental(session.id, rentalNow(session.outlet_id));
          withBill(session, roads.pay);
        }),
      playOn: (session) => void act(() => revertStop(session.id)),
      pay: (session) => withBill(session, roads.pay),
      order: (session) => withBill(session, roads.order),
    };
  }, [t, toast, codeOf, roads]);
}

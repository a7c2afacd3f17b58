import { useMemo } from 'react';
import { translateApiError } from '../../api/http/translateApiError';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { useLocale, useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { fmtWall } from '../../kit/format/clock';
import { useToast } from '../../kit/toast/useToast';
import { rentalNow } from '../session/rentalStore';
import { type RentalEventBody, sendRentalEvent } from '../session/rentalWrites';
import { useApproved } from './useApproved';

const UNDO_SEC = 10;

/** What is being done right now, by what it is about. */
const inHand = new Set<string>();

/** What each step at a unit needs, whatever it does there. */
export interface UnitDesk {
  t: Translate;
  codeOf: (tableId: string) => string;
  approved: ReturnType<typeof useApproved>;
  /**
   * One thing at a time: a second press is the same one. What waits for the server says what it is `about`, so that other
   * tables don't wait with it. What fails says so.
   */
  act: (work: () => Promise<unknown>, about?: string) => Promise<void>;
  /** Answers the id of the event. */
  tell: (session: RentalSession, type: RentalEventBody['type'], fields?: object) => Promise<string>;
  say: (text: string, undo?: () => Promise<unknown>) => void;
  toast: ReturnType<typeof useToast>;
  /** As the outlet's clock shows it. */
  clock: (session: RentalSession, at: number) => string;
}

export function useUnitDesk(codeOf: UnitDesk['codeOf']): UnitDesk {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const approved = useApproved();
  return useMemo(() => {
    const act: UnitDesk['act'] = async (work, about = '') => {
      if (inHand.has(about)) return;
      inHand.add(about);
      try {
        await work();
      } catch (error) {
        toast.show(translateApiError(error, t, 'rental.actionFailed'), { tone: 'danger' });
      } finally {
        inHand.delete(about);
      }
    };
    return {
      t,
      codeOf,
      approved,
      act,
      tell: (session, type, fields = {}) =>
        sendRentalEvent(session.id, { type, device_time: rentalNow(session.outlet_id), ...fields }),
      say: (text, undo) =>
        toast.show(text, {
          tone: 'success',
          ...(undo && {
            action: { label: t('rental.toast.undo'), onPress: () => void act(undo, text) },
            countdownSec: UNDO_SEC,
            endsWithPayment: true,
          }),
        }),
      toast,
      clock: ({ record }, at) => fmtWall(at * 1000, record.snapshot.utcOffsetMin, locale),
    };
  }, [t, toast, locale, codeOf, approved]);
}

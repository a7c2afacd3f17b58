import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { useState } from 'react';
import { refreshActiveTabs } from '../../api/bills/tabsCache';
import { gotNoAnswer } from '../../api/http/errors';
import type { WriteOptions } from '../../api/http/request';
import { translateApiError } from '../../api/http/translateApiError';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { refreshRentalBoard } from '../session/rentalStore';
import { closeUnitPage, correctionId, markUnanswered } from './unitPage';
import { useApproved } from './useApproved';

/** Sends what a page puts right, with a manager's PIN where one is needed; then board and bills are read anew. */
export function useCorrection(outletId: string) {
  const t = useT();
  const toast = useToast();
  const approved = useApproved();
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState('');
  return {
    isBusy,
    error,
    run: async (
      capability: CapabilityKey,
      what: string,
      send: (eventId: string, request: WriteOptions) => Promise<unknown>,
      done?: string,
    ): Promise<void> => {
      if (isBusy) return;
      setBusy(true);
      setError('');
      try {
        const eventId = correctionId(what);
        if (!(await approved(capability, what, (request) => send(eventId, request)))) return;
        await Promise.all([refreshRentalBoard(outletId), refreshActiveTabs(outletId)]);
        if (done) toast.show(done, { tone: 'success' });
        closeUnitPage();
      } catch (failure) {
        if (gotNoAnswer(failure)) markUnanswered();
        setError(translateApiError(failure, t, 'rental.actionFailed'));
        void refreshRentalBoard(outletId);
      } finally {
        setBusy(false);
      }
    },
  };
}

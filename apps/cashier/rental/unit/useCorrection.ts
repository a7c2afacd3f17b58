import type { AskableKey } from '@meradin/domain/access/askable';
import { refreshActiveTabs } from '../../api/bills/tabsCache';
import { gotNoAnswer } from '../../api/http/errors';
import type { WriteOptions } from '../../api/http/request';
import { useAttempt } from '../../kit/load/useAttempt';
import { useToast } from '../../kit/toast/useToast';
import { refreshRentalBoard } from '../session/rentalStore';
import { closeUnitPage, correctionId, markUnanswered } from './unitPage';
import { useApproved } from './useApproved';

/** Sends what a page puts right, with a manager's PIN where one is needed; then board and bills are read anew. */
export function useCorrection(outletId: string) {
  const toast = useToast();
  const approved = useApproved();
  const { busy, problem, attempt } = useAttempt({ failedKey: 'rental.actionFailed' });
  return {
    isBusy: busy,
    error: problem ?? '',
    run: (
      capability: AskableKey | null,
      what: string,
      send: (eventId: string, request: WriteOptions) => Promise<unknown>,
      done?: string,
      /** For whoever has to agree, where `what` doesn't say all. */
      asked = what,
    ) =>
      attempt(async () => {
        try {
          const eventId = correctionId(what);
          if (!(await approved(capability, asked, (request) => send(eventId, request)))) return;
          await Promise.all([refreshRentalBoard(outletId), refreshActiveTabs(outletId)]);
          if (done) toast.show(done, { tone: 'success' });
          closeUnitPage();
        } catch (failure) {
          if (gotNoAnswer(failure)) markUnanswered();
          void refreshRentalBoard(outletId);
          throw failure;
        }
      }),
  };
}

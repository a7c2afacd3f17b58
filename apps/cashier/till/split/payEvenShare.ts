import type { Tender } from '@meradin/wire/bills/bills';
import { DisplayError } from '../../api/http/apiError';
import { newClientEventId } from '../../api/write/clientEventId';
import type { Translate } from '../../i18n/translate';
import type { DueBill } from '../pay/dueBill';
import { kasirPayPart } from '../pay/kasirPayPart';
import { newShareId } from './evenShares';
import { SplitPartsRecordedError } from './SplitPartsRecordedError';

/**
 * Takes one guest's share of a bill that stays open. The same function takes the same payment again after a failure,
 * so that whatever the server has of it already counts once.
 * Answers which write is the last that waits in the queue, if any does.
 */
export function payEvenShare(bill: DueBill, t: Translate) {
  const ids: string[] = [];
  return async (tenders: readonly Tender[]): Promise<string | null> => {
    let waiting: string | null = null;
    for (const [at, tender] of tenders.entries()) {
      ids[at] ??= at === 0 ? newShareId() : newClientEventId();
      try {
        const end = await kasirPayPart(bill, tender, ids[at]);
        if (end === 'blocked') throw new DisplayError(t('paysheet.error.tabSyncRejected'));
        if (end === 'queued') waiting = ids[at];
      } catch (error) {
        throw at > 0 ? new SplitPartsRecordedError(at, error) : error;
      }
    }
    return waiting;
  };
}

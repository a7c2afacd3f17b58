import type { TopUpAnswer } from '@meradin/wire/customers/storedValue';
import { drain } from '../outbox/drain';
import type { EntryOf } from '../outbox/queue/entry';
import { enqueue } from '../outbox/queue/queue';
import { newWrite } from '../write/newWrite';
import { holdPaymentWhile } from '../write/paymentInProgress';
import { isRefusal } from '../write/refusal';
import { sendNow } from '../write/sendNow';
import { sendWrite } from '../write/sendWrite';
import { dropRecord, keepRecord } from '../write/writeRecords';

type TopUp = Pick<EntryOf<'topUp'>, 'clientEventId' | 'customerId' | 'customerName' | 'body'>;

/**
 * Puts money on a member's balance, which takes the server. Rejects when nothing was taken. Null when nobody knows
 * whether it was booked: the money is in the drawer then, and the queue finds out.
 */
export const topUpBalance = (topUp: TopUp): Promise<TopUpAnswer | null> =>
  holdPaymentWhile(async () => {
    const { clientEventId, body } = topUp;
    const entry: EntryOf<'topUp'> = { kind: 'topUp', ...newWrite(clientEventId), ...topUp };
    // The program may end before the answer comes.
    await keepRecord({ entry, outletId: body.outlet_id, lineIds: [] }).catch((error) =>
      console.warn('top-up: it goes out without its record', error),
    );
    try {
      const answer = await sendNow(entry, () => sendWrite<TopUpAnswer>(entry));
      dropRecord(clientEventId);
      return answer;
    } catch (error) {
      if (!isRefusal(error)) await enqueue(entry);
      dropRecord(clientEventId);
      if (isRefusal(error)) throw error;
      drain().catch(() => undefined);
      return null;
    }
  });

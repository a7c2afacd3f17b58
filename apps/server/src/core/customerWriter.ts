import { countAll, isSpent, perDay } from './attempts.ts';
import type { StreamEvent } from './events.ts';
import { UNHURRIED_MS } from './sender.ts';
import type { Services } from './services.ts';
import { shareOf } from './share.ts';
import type { Db } from './store/store.ts';

/**
 * Writes to a customer by WhatsApp once the writes are safe. Answers false where no message will go: there is no WhatsApp,
 * or not now, the number didn't take the last one, or it was too much for one day. Nobody waits for it: the shop can still call.
 *
 * Whether the message arrives is only known later. When it doesn't, `takeBack` undoes what was noted as told.
 */
export type WriteToCustomer = (to: string, text: string, takeBack: TakeBack) => boolean;
export type TakeBack = (later: {
  db: Db;
  publish(outletId: string | null, event: StreamEvent): void;
}) => void;

/** Anybody can give a stranger's number, and make us write to it often. */
const TO_ONE = perDay(10, 'messages_limit');
/** A number that doesn't take a message is left alone for an hour. */
const LOST = { burst: 1, burstSeconds: 3600 };

export function customerWriter(
  { store, senderOf, events, reportFault }: Pick<Services, 'store' | 'senderOf' | 'events' | 'reportFault'>,
  tenantId: string,
  afterCommit: (job: () => void) => void,
): WriteToCustomer {
  const undo = (to: string, takeBack: TakeBack) => {
    const news: StreamEventOf[] = [];
    try {
      store.transaction(() => {
        countAll(store, { [`lost to ${to}`]: LOST });
        takeBack({
          db: store.business(tenantId),
          publish: (outletId, event) => void news.push({ outletId, event }),
        });
      });
      for (const each of news) events.publish({ tenantId, ...each });
    } catch (error) {
      reportFault(error, 'a message that didn’t go');
    }
  };
  return (to, text, takeBack) => {
    const sender = senderOf(tenantId);
    if (sender.whatsApp === 'down' || isSpent(store, `lost to ${to}`, LOST)) return false;
    const { key, daily } = shareOf(store, tenantId);
    const isAllowed = countAll(store, {
      [`messages to ${to}`]: TO_ONE,
      [key]: perDay(daily, 'messages_limit'),
    });
    if (isAllowed)
      afterCommit(() => {
        sender
          .send({ channel: 'whatsapp', to, text, timeoutMs: UNHURRIED_MS })
          .catch(() => undo(to, takeBack));
      });
    return isAllowed;
  };
}

interface StreamEventOf {
  outletId: string | null;
  event: StreamEvent;
}

/*
 * Describes how queued titipan writes look and how each becomes a request. An entry holds
 * camelCase fields; `request` turns them into a path, a wire body and the `late` fields, while the
 * flags beside it tell the queue how to treat the kind. The entry's `clientEventId` goes into the
 * body each time, so a repeated request names the same write.
 */
import type { TitipanLinesReady } from '@meradin/wire/preorder/preorders';
import type { CollectTitipan, MoveTitipan, TitipanPickup } from '@meradin/wire/titipan/titipan';
import type { TitipanWorkers } from '@meradin/wire/titipan/titipanBlock';
import type { EntryCommon, WriteKinds } from '../outbox/queue/kind';

export interface TitipanWrites {
  /**
   * `notReady` comes with `to: 'started'`: `moveTitipan` turns its 'notReady' into that pair.
   */
  titipanStatus: { orderId: string; to: 'started' | 'ready'; notReady?: boolean; people?: TitipanWorkers };
  titipanCollect: {
    orderId: string;
    body: Omit<CollectTitipan, 'client_event_id'>;
    /**
     * Stays on the till: the request is made from `body` alone. When no money was taken,
     * `collectEntry` puts the amount handed back here.
     */
    amountMinor: number;
  };
  titipanLinesReady: {
    orderId: string;
    goodsReadyQty: TitipanLinesReady['goods_ready_qty'];
    deviceId?: string;
  };
  titipanPickup: { orderId: string; bags: number; deviceId?: string };
}

const pathOf = ({ orderId }: { orderId: string }, action: string) =>
  `/v1/titipan/${encodeURIComponent(orderId)}/${action}`;

/** By the two times the server can tell how far the till's clock is off. */
const late = ({ clientCreatedAt }: EntryCommon) => ({
  queued: true,
  client_created_at: clientCreatedAt,
  device_sent_at_ms: Date.now(),
});

/**
 * The write depends on its order, which may still have a local id while its own opening waits.
 */
const needs = ({ orderId }: { orderId: string }) => ({ 'parent tab': orderId });

export const titipanWrites: WriteKinds<TitipanWrites> = {
  titipanStatus: {
    about: 'orderId',
    needs,
    // Called for a request and not when the entry is made, so `late` reads the clock at that
    // moment.
    request: (entry) => ({
      path: pathOf(entry, 'status'),
      body: {
        to: entry.to,
        not_ready: entry.notReady,
        client_event_id: entry.clientEventId,
        people: entry.people,
      } satisfies MoveTitipan,
      late: late(entry),
    }),
  },
  titipanCollect: {
    money: true,
    kept: true,
    about: 'orderId',
    body: true,
    needs,
    // The event id comes last, so nothing in the stored body can replace it.
    request: (entry) => ({
      path: pathOf(entry, 'collect'),
      body: { ...entry.body, client_event_id: entry.clientEventId } satisfies CollectTitipan,
      late: late(entry),
    }),
  },
  titipanLinesReady: {
    about: 'orderId',
    needs,
    // An empty device id becomes undefined, and JSON then leaves the field out.
    request: (entry) => ({
      path: pathOf(entry, 'lines-ready'),
      body: {
        client_event_id: entry.clientEventId,
        goods_ready_qty: entry.goodsReadyQty,
        device_id: entry.deviceId || undefined,
      } satisfies TitipanLinesReady,
      late: late(entry),
    }),
  },
  titipanPickup: {
    about: 'orderId',
    needs,
    request: (entry) => ({
      path: pathOf(entry, 'pickup'),
      body: {
        client_event_id: entry.clientEventId,
        bags: entry.bags,
        device_id: entry.deviceId || undefined,
      } satisfies TitipanPickup,
      late: late(entry),
    }),
  },
};

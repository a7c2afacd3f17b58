import { PassThrough } from 'node:stream';
import { OrderStreamQuery } from '@meradin/wire/bills/orderStream';
import { FileAnswer } from '../core/answer/fileAnswer.ts';
import type { StreamEvent } from '../core/events.ts';
import { resource } from '../core/resource.ts';
import { outlets } from '../outlet/outlets.ts';

const HEARTBEAT_MS = 15_000;
/** A tablet that fell asleep reads nothing; it catches up by itself when it wakes. */
const MAX_UNREAD_BYTES = 256 * 1024;

export const orderStreamRoutes = resource('order_stream', (route) => {
  route.get(
    '/v1/orders/stream',
    {
      query: OrderStreamQuery,
      who: { everybody: 'It tells that something changed, not what.', devices: ['cashier', 'kds', 'cfd'] },
    },
    ({ db, query, tenantId, events, caller, isStillIn }) => {
      const outlet = db.get(outlets, query.outlet_id);
      const stream = new PassThrough();
      const write = (text: string) => {
        // Whoever was removed meanwhile hears no more.
        if (stream.writableLength > MAX_UNREAD_BYTES || !isStillIn()) stream.destroy();
        else stream.write(text);
      };
      const unsubscribe = events.subscribe(({ event, clientId, ...to }) => {
        const isHere = to.tenantId === tenantId && (to.outletId ?? outlet.id) === outlet.id;
        const hears = isHere && (clientId === undefined || clientId !== query.client_id);
        if (hears) write(frame(event));
        // At displays in the kitchen and for guests, nobody serves.
        return hears && (caller.device?.device_kind ?? 'cashier') === 'cashier';
      });
      const heartbeat = setInterval(() => write(':\n\n'), HEARTBEAT_MS);
      stream.on('close', () => {
        unsubscribe();
        clearInterval(heartbeat);
      });
      write(frame({ kind: 'connected' }));
      return new FileAnswer('text/event-stream', stream, { 'Cache-Control': 'no-store' });
    },
  );
});

const frame = (event: StreamEvent) =>
  `event: ${'topic' in event ? event.topic : 'signal'}\ndata: ${JSON.stringify(event)}\n\n`;

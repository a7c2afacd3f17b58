import type { CloseOrder } from '@meradin/wire/bills/orderPayments';
import type { NewSale } from '@meradin/wire/bills/sales';
import type { NewRentalEvent, RentalStopInClose } from '@meradin/wire/rental/rentalSessions';
import type { OpenShift } from '@meradin/wire/shift/shifts';
import { aClose, aSale } from '../../../server/src/testing/bills';
import type { EntryFields } from './queue/entry';

/** What queued writes send, where a test needs no server. */

export const aSaleBody = (client_event_id: string, more: Partial<NewSale> = {}): NewSale => ({
  ...aSale('outlet-1', more),
  client_event_id,
});

export const aCloseBody = (client_event_id: string, more: Partial<CloseOrder> = {}): CloseOrder => ({
  ...aClose([], more),
  client_event_id,
});

export const anOpenShift = (more: Partial<OpenShift> = {}): EntryFields['openShift']['body'] => ({
  outlet_id: 'outlet-1',
  device_id: 'device-1',
  cashier_user_id: 'user-1',
  opening_float: 0,
  ...more,
});

/** In seconds since 1970. */
const PLAYED = 1_782_900_000;

export const aStartBody = (
  more: Partial<EntryFields['rentalStart']['body']> = {},
): EntryFields['rentalStart']['body'] => ({
  mode: 'open',
  started_at_device: PLAYED,
  device_sent_at: PLAYED,
  terms: {},
  ...more,
});

export const aStopInClose = (client_event_id: string, session_id = 'session-1'): RentalStopInClose => ({
  client_event_id,
  session_id,
  stopped_at_device: PLAYED,
  device_sent_at: PLAYED,
});

export const anEventBody = (type: NewRentalEvent['type'], more: object = {}): NewRentalEvent => ({
  client_event_id: 'event',
  type,
  device_time: PLAYED,
  device_sent_at: PLAYED,
  ...more,
});

import type { ArrivedReservation, ArriveReservation } from '@meradin/wire/booking/reservations';
import { apiSend } from '../http/client';
import type { WriteOptions } from '../http/request';

/** Reservations of rental units share their resource with those of tables; `rental_client` tells them apart. */
const post = <T>(id: string, action: string, body: object, request: WriteOptions): Promise<T> =>
  apiSend<T>(
    'POST',
    `/v1/reservations/${encodeURIComponent(id)}/${action}`,
    { ...body, rental_client: true },
    request,
  );

export const postBookingArrive = (id: string, body: ArriveReservation, request: WriteOptions = {}) =>
  post<ArrivedReservation>(id, 'arrive', body, request);

export const postBookingUnseat = (
  id: string,
  body: { client_event_id: string },
  request: WriteOptions = {},
) => post<void>(id, 'unseat', body, request);

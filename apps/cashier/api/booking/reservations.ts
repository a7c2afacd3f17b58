import type { ArrivedReservation, ArriveReservation } from '@meradin/wire/booking/reservations';
import { apiFetch } from '../http/client';
import type { ApiRequest } from '../http/request';

/** Reservations of rental units share their resource with those of tables; `rental_client` tells them apart. */
const post = <T>(id: string, action: string, body: object, request: ApiRequest): Promise<T> =>
  apiFetch<T>(`/v1/reservations/${encodeURIComponent(id)}/${action}`, {
    ...request,
    method: 'POST',
    headers: { ...request.headers, 'Content-Type': 'application/json' },
    body: JSON.stringify({ ...body, rental_client: true }),
  });

export const postBookingArrive = (id: string, body: ArriveReservation, request: ApiRequest = {}) =>
  post<ArrivedReservation>(id, 'arrive', body, request);

export const postBookingUnseat = (id: string, body: { client_event_id: string }, request: ApiRequest = {}) =>
  post<void>(id, 'unseat', body, request);

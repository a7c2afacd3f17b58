import type {
  NewRentalEvent,
  NewRentalSession,
  NewRentalTicket,
  SoldRentalTicket,
  StartedRental,
  StopRental,
} from '@meradin/wire/rental/rentalSessions';
import { apiFetch } from '../http/client';
import type { ApiRequest } from '../http/request';

const post = <T>(path: string, body: object, request: ApiRequest): Promise<T> =>
  apiFetch<T>(`/v1/rental/sessions${path}`, {
    ...request,
    method: 'POST',
    headers: { ...request.headers, 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  });

/** For what a manager has approved, `request` carries their token in the header `X-Manager-Override`. */
const postTo = <T>(sessionId: string, action: string, body: object, request: ApiRequest) =>
  post<T>(`/${encodeURIComponent(sessionId)}/${action}`, body, request);

export const postRentalStart = (body: NewRentalSession, request: ApiRequest = {}) =>
  post<StartedRental>('', body, request);

export const postRentalEvent = (sessionId: string, body: NewRentalEvent, request: ApiRequest = {}) =>
  postTo<void>(sessionId, 'events', body, request);

export const postRentalStop = (sessionId: string, body: StopRental, request: ApiRequest = {}) =>
  postTo<void>(sessionId, 'stop', body, request);

export const postRentalTicket = (sessionId: string, body: NewRentalTicket, request: ApiRequest = {}) =>
  postTo<SoldRentalTicket>(sessionId, 'tickets', body, request);

export const postRentalCloseOpenTable = (sessionId: string, body: StopRental, request: ApiRequest = {}) =>
  postTo<void>(sessionId, 'close-open-table', body, request);

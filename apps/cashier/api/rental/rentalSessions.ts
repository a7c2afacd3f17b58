import type {
  BillRentalOvertime,
  NewRentalEvent,
  NewRentalSession,
  NewRentalTicket,
  RestoreRentalStop,
  RevertRentalStop,
  SoldRentalTicket,
  StartedRental,
  StopRental,
} from '@meradin/wire/rental/rentalSessions';
import { apiSend } from '../http/client';
import type { WriteOptions } from '../http/request';

const post = <T>(path: string, body: object, request: WriteOptions): Promise<T> =>
  apiSend<T>('POST', `/v1/rental/sessions${path}`, body, request);

/** For what a manager has approved, `request` carries their token as `approval`. */
const postTo = <T>(sessionId: string, action: string, body: object, request: WriteOptions) =>
  post<T>(`/${encodeURIComponent(sessionId)}/${action}`, body, request);

export const postRentalStart = (body: NewRentalSession, request: WriteOptions = {}) =>
  post<StartedRental>('', body, request);

export const postRentalEvent = (sessionId: string, body: NewRentalEvent, request: WriteOptions = {}) =>
  postTo<void>(sessionId, 'events', body, request);

export const postRentalStop = (sessionId: string, body: StopRental, request: WriteOptions = {}) =>
  postTo<void>(sessionId, 'stop', body, request);

/** The guests play on after all. */
export const postRentalStopRevert = (sessionId: string, body: RevertRentalStop) =>
  postTo<void>(sessionId, 'stop-revert', body, {});

export const postRentalStopRestore = (sessionId: string, body: RestoreRentalStop) =>
  postTo<void>(sessionId, 'stop-restore', body, {});

export const postRentalTicket = (sessionId: string, body: NewRentalTicket, request: WriteOptions = {}) =>
  postTo<SoldRentalTicket>(sessionId, 'tickets', body, request);

export const postRentalCloseOpenTable = (sessionId: string, body: StopRental, request: WriteOptions = {}) =>
  postTo<void>(sessionId, 'close-open-table', body, request);

/** What a player has played past their tickets comes onto their bill. */
export const postRentalOvertime = (sessionId: string, body: BillRentalOvertime, request: WriteOptions = {}) =>
  postTo<void>(sessionId, 'overtime', body, request);

export const postRentalPlayerMove = (
  sessionId: string,
  playerId: string,
  body: { client_event_id: string; target: { table_id: string } | { new_bon: true } },
) => postTo<void>(sessionId, `players/${encodeURIComponent(playerId)}/move`, body, {});

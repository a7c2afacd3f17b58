/*
 * Sends what happens to a running rental session along two ways. Events and stops go through
 * sendWrite as typed entries, whose paths and bodies are built by the rental write definitions;
 * reverts, restores, ticket undos and player moves go straight to the server through one small
 * helper.
 */
import type {
  NewRentalEvent,
  RestoreRentalStop,
  RevertRentalStop,
  StopRental,
  UndoRentalTickets,
} from '@meradin/wire/rental/rentalSessions';
import { apiSend } from '../http/client';
import type { WriteOptions } from '../http/request';
import { newWrite } from '../write/newWrite';
import { sendWrite } from '../write/sendWrite';

/** For what a manager has approved, `request` carries their token as `approval`. */
export const postRentalEvent = (sessionId: string, body: NewRentalEvent, request: WriteOptions = {}) =>
  sendWrite<void>({ kind: 'rentalEvent', ...newWrite(body.client_event_id), sessionId, body }, request);

/**
 * The entry is made with the body's own client_event_id, so a new attempt at the same stop has to
 * keep that id.
 */
export const postRentalStop = (sessionId: string, body: StopRental, request: WriteOptions = {}) =>
  sendWrite<void>({ kind: 'rentalStop', ...newWrite(body.client_event_id), sessionId, body }, request);

/**
 * Only the session id is encoded here; callers encode whatever they put into the action.
 */
const postTo = (sessionId: string, action: string, body: object): Promise<void> =>
  apiSend('POST', `/v1/rental/sessions/${encodeURIComponent(sessionId)}/${action}`, body);

/** The guests play on after all. */
export const postRentalStopRevert = (sessionId: string, body: RevertRentalStop) =>
  postTo(sessionId, 'stop-revert', body);

export const postRentalStopRestore = (sessionId: string, body: RestoreRentalStop) =>
  postTo(sessionId, 'stop-restore', body);

/** Tickets were sold by mistake. */
export const postRentalTicketsUndo = (sessionId: string, body: UndoRentalTickets) =>
  postTo(sessionId, 'tickets/undo', body);

/**
 * The target is either a unit, by its table id, or a new bon, not both.
 */
export const postRentalPlayerMove = (
  sessionId: string,
  playerId: string,
  body: { client_event_id: string; target: { table_id: string } | { new_bon: true } },
) => postTo(sessionId, `players/${encodeURIComponent(playerId)}/move`, body);

/*
 * Sends corrections of rental sessions to the server and handles the approvals they may need. Most
 * corrections come from one factory, which fixes the action and the types and leaves the session
 * id, the body and the request options to the caller. Approvals have their own routes: one is
 * asked for, then read by its id, listed per outlet while pending, or cancelled.
 */
import type {
  AskRentalApproval,
  BilledRental,
  BillRental,
  CorrectedRental,
  CorrectRental,
  CorrectRentalUnit,
  FineRental,
  MissedRental,
  RecordedRental,
  RentalApproval,
  RentalApprovals,
  ResolveRental,
  VoidRental,
  VoidRentalPlayer,
} from '@meradin/wire/rental/rentalCorrections';
import { apiFetch, apiSend } from '../http/client';
import type { WriteOptions } from '../http/request';

/** What managers put right. `request` carries their approval where somebody else works the till. */
const post =
  <Body extends object, Answer = void>(action: string) =>
  (sessionId: string, body: Body, request: WriteOptions = {}) =>
    apiSend<Answer>('POST', `/v1/rental/sessions/${encodeURIComponent(sessionId)}/${action}`, body, request);

export const postRentalCorrect = post<CorrectRental, CorrectedRental>('correct');
/**
 * No answer type is given, so it falls back to void.
 */
export const postRentalWrongUnit = post<CorrectRentalUnit>('wrong-unit');
export const postRentalVoid = post<VoidRental>('void');
export const postRentalResolve = post<ResolveRental>('resolve');
export const postRentalFine = post<FineRental>('fine');
export const postRentalBill = post<BillRental, BilledRental>('bill');

/**
 * The factory encodes the session id but puts the action into the path as it is, so the player's
 * id is encoded here.
 */
export const postRentalPlayerVoid = (
  sessionId: string,
  playerId: string,
  body: VoidRentalPlayer,
  request: WriteOptions = {},
) => post<VoidRentalPlayer>(`players/${encodeURIComponent(playerId)}/void`)(sessionId, body, request);

/**
 * The path names no session, so this one doesn't go through the factory.
 */
export const postRentalMissed = (body: MissedRental, request: WriteOptions = {}) =>
  apiSend<RecordedRental>('POST', '/v1/rental/missed', body, request);

export const askRentalApproval = (body: AskRentalApproval) =>
  apiSend<RentalApproval>('POST', '/v1/rental/approvals', body);

/** Whatever the owner has still to answer for an outlet. */
export const fetchRentalApprovals = (outletId: string) =>
  apiFetch<RentalApprovals>(`/v1/rental/approvals?status=pending&outlet_id=${encodeURIComponent(outletId)}`);

export const fetchRentalApproval = (id: string) =>
  apiFetch<RentalApproval>(`/v1/rental/approvals/${encodeURIComponent(id)}`);

/**
 * The id in the path says which one, so the body is empty.
 */
export const cancelRentalApproval = (id: string) =>
  apiSend<RentalApproval>('POST', `/v1/rental/approvals/${encodeURIComponent(id)}/cancel`, {});

/*
 * Reads the board of an outlet and posts what is done to a single titipan order. Writes about an
 * order go through `send`, which builds the path and hands on body and approval; the board and the
 * nota letter have paths of their own. No queueing or repeating is done at this level:
 * `returnOverpaid`, for one, holds on to its event id itself and calls in here again with the same
 * one.
 */
import type {
  CancelledTitipan,
  CancelTitipan,
  CloseUnclaimed,
  EditTitipan,
  GoodsHereAgain,
  HereAgain,
  MadeEstimate,
  NewEstimate,
  NotaLetterOf,
  ReportIssue,
  ResentEstimate,
  ReturnOverpaid,
  TakeCutBack,
} from '@meradin/wire/titipan/titipan';
import type { TitipanBoard, TitipanRow, TitipanStatus } from '@meradin/wire/titipan/titipanRow';
import { apiFetch, apiSend } from '../http/client';

/** Token of a manager who has agreed; none for what a role may do alone. */
type Approval = string | null | undefined;

export interface BoardOptions {
  board?: 'dropoff' | 'preorder';
  status?: readonly TitipanStatus[];
  overpaid?: boolean;
  /** Also the last ones that were called off. */
  calledOff?: boolean;
  /**
   * An empty search text is left out of the query, just like a missing one.
   */
  q?: string;
  /**
   * Zero is sent as `limit=0`, since only undefined leaves it out.
   */
  limit?: number;
}

/** Without a status: all that is open, the last that was fetched, and whoever gets money back. */
export async function fetchTitipanBoard(outletId: string, about: BoardOptions = {}): Promise<TitipanRow[]> {
  const { board, status = [], overpaid, calledOff, q, limit } = about;
  // Spreading false, undefined or an empty string adds no key, so an unset filter never reaches
  // the server as "false" or "undefined". For outlet `o1`, `{ overpaid: true, limit: 20 }` gives
  // `outlet_id=o1&overpaid=1&limit=20`.
  const query = new URLSearchParams({
    outlet_id: outletId,
    ...(board && { board }),
    ...(status.length > 0 && { status: status.join(',') }),
    ...(overpaid && { overpaid: '1' }),
    ...(calledOff && { called_off: '1' }),
    ...(q && { q }),
    ...(limit !== undefined && { limit: String(limit) }),
  });
  return (await apiFetch<TitipanBoard>(`/v1/titipan?${query}`)).titipan;
}

/**
 * Only the order id is encoded here. `action` goes in as it is because it may hold slashes, so
 * whoever puts another id into it has to encode that id first.
 */
const send = <Answer>(orderId: string, action: string, body: object, approval?: Approval): Promise<Answer> =>
  apiSend<Answer>('POST', `/v1/titipan/${encodeURIComponent(orderId)}/${action}`, body, { approval });

export const postTitipanEdit = (orderId: string, body: EditTitipan, approval: Approval) =>
  send<{ grand_total_minor: number }>(orderId, 'edit', body, approval);
export const postTitipanIssue = (orderId: string, body: ReportIssue, approval: Approval) =>
  send<{ grand_total_minor: number }>(orderId, 'issues', body, approval);
export const takeTitipanCutBack = (orderId: string, issueId: string, body: TakeCutBack, approval: Approval) =>
  send<{ grand_total_minor: number }>(
    orderId,
    `issues/${encodeURIComponent(issueId)}/take-back`,
    body,
    approval,
  );
export const postTitipanCancel = (orderId: string, body: CancelTitipan, approval: Approval) =>
  send<CancelledTitipan>(orderId, 'cancel', body, approval);
export const postTitipanHereAgain = (orderId: string, body: HereAgain, approval: Approval) =>
  send<GoodsHereAgain>(orderId, 'here-again', body, approval);
export const postTitipanCloseUnclaimed = (orderId: string, body: CloseUnclaimed, approval: Approval) =>
  send<void>(orderId, 'close-unclaimed', body, approval);
export const postTitipanOverpaidReturn = (orderId: string, body: ReturnOverpaid, approval: Approval) =>
  send<void>(orderId, 'overpaid-return', body, approval);

export const createTitipanEstimate = (orderId: string, body: NewEstimate, approval: Approval) =>
  send<MadeEstimate>(orderId, 'estimates', body, approval);
/**
 * Carries neither an event id nor an approval, unlike the resend below, whose event id the caller
 * chooses and can use again for another try.
 */
export const approveTitipanEstimate = (orderId: string, estimateId: string) =>
  send<void>(orderId, `estimates/${encodeURIComponent(estimateId)}/approve`, {});
export const resendTitipanEstimate = (orderId: string, estimateId: string, client_event_id: string) =>
  send<ResentEstimate>(orderId, `estimates/${encodeURIComponent(estimateId)}/resend`, { client_event_id });

/**
 * Belongs to a device and not to an order, hence not through `send`.
 */
export const assignNotaLetter = (deviceId: string): Promise<NotaLetterOf> =>
  apiSend('POST', `/v1/devices/${encodeURIComponent(deviceId)}/nota-letter`);

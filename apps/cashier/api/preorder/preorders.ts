import type {
  CancelGoods,
  CancelledGoods,
  ForfeitPreorder,
  MarkedReady,
  PreorderUnavailable,
  SplitParts,
  SplitPreorder,
  SplitQuote,
} from '@meradin/wire/preorder/preorders';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import { isBehindQueue } from '../bills/tabsUnderWay';
import { getPairing } from '../device/pairing';
import { apiFetch, apiSend } from '../http/client';
import { getPairedDeviceId } from '../http/pairedDevice';
import { resolveOrderId } from '../outbox/ids/serverIds';
import type { EntryOf } from '../outbox/queue/entry';
import { refreshInventoryLevelsCache } from '../stock/inventoryLevels';
import { newClientEventId } from '../write/clientEventId';
import { newWrite } from '../write/newWrite';
import { raceOrEnqueue } from '../write/raceOrEnqueue';
import { sendWrite } from '../write/sendWrite';
import { preorderBoard } from './board';

/** Token of a manager who has agreed; none for what a role may do alone. */
type Approval = string | null | undefined;

function send<Answer>(orderId: string, action: string, body: object, approval?: Approval): Promise<Answer> {
  const path = `/v1/titipan/${encodeURIComponent(orderId)}/${action}`;
  return shelfChanged(apiSend<Answer>('POST', path, body, { approval }));
}

/** Other goods on the shelf are kept for customers now, and nobody tells a till what it did itself. */
async function shelfChanged<Answer>(request: Promise<Answer>): Promise<Answer> {
  const answer = await request;
  const outletId = getPairing()?.outletId;
  if (outletId) void refreshInventoryLevelsCache(outletId);
  return answer;
}

export const postPreorderCancel = (orderId: string, body: CancelGoods, approval: Approval) =>
  send<CancelledGoods>(orderId, 'cancel', body, approval);
export const postPreorderForfeit = (orderId: string, body: ForfeitPreorder, approval: Approval) =>
  send<CancelledGoods>(orderId, 'forfeit', body, approval);
export const postPreorderUnavailable = (orderId: string, body: PreorderUnavailable, approval: Approval) =>
  send<void>(orderId, 'unavailable', body, approval);

export const fetchSplitQuote = (orderId: string, arrived: number): Promise<SplitQuote> =>
  apiFetch(`/v1/titipan/${encodeURIComponent(orderId)}/split?arrived_qty=${arrived}`);
export const postPreorderSplit = (orderId: string, body: SplitPreorder) =>
  send<SplitParts>(orderId, 'split', body);

/** What was marked hasn't come after all. Only live: others may have been promised the goods by then. */
export async function unmarkPreorder({ order_id }: Pick<TitipanRow, 'order_id'>): Promise<void> {
  const body = { client_event_id: newClientEventId(), goods_ready_qty: 0, release: true };
  const { ignored: _, ...row } = await send<MarkedReady>(resolveOrderId(order_id), 'lines-ready', body);
  preorderBoard.note(row);
}

/** Whoever stands before the shelf goes on to the next one. */
const PATIENCE_MS = 1_500;

/** So much of the goods has come. Answers why the server left it as it was, where it did. */
export async function markPreorderReady(
  { order_id, nota_number }: Pick<TitipanRow, 'order_id' | 'nota_number'>,
  quantity: string,
): Promise<MarkedReady['ignored'] | 'queued'> {
  const orderId = resolveOrderId(order_id);
  const write = newWrite();
  const deviceId = getPairedDeviceId() ?? undefined;
  const entry: EntryOf<'titipanLinesReady'> = {
    kind: 'titipanLinesReady',
    ...write,
    orderId,
    notaNumber: nota_number,
    goodsReadyQty: quantity,
    deviceId,
  };
  const post = () => shelfChanged(sendWrite<MarkedReady>(entry));
  const sent = await raceOrEnqueue(entry, isBehindQueue(orderId) ? null : post, PATIENCE_MS);
  if (sent.kind === 'queued') return 'queued';
  const { ignored, ...row } = sent.answer;
  preorderBoard.note(row);
  return ignored;
}

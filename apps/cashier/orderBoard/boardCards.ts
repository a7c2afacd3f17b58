import { waitedForSince } from '@meradin/domain/kitchen/lateness';
import type { KitchenState } from '@meradin/wire/bills/bills';
import type { OrderLine } from '@meradin/wire/bills/orders';
import type { ActiveTab } from '../api/bills/tabsView';
import { wholeDishes } from '../api/bills/wholeDishes';
import { groupSentLinesByBatch, type SentBatch } from '../bills/sentBatches';
import type { CartLine } from '../order/cartLine';

/** How far an order is: new, being cooked, ready, and with its guests. */
export const BOARD_STATUSES = ['baru', 'proses', 'siap', 'tersaji'] as const;
export type BoardStatus = (typeof BOARD_STATUSES)[number];

/** What the next tap makes of a dish. */
export const ADVANCE: Record<
  Exclude<BoardStatus, 'tersaji'>,
  { from: KitchenState; to: 'preparing' | 'ready' | 'served' }
> = {
  baru: { from: 'pending', to: 'preparing' },
  proses: { from: 'preparing', to: 'ready' },
  siap: { from: 'ready', to: 'served' },
};

export interface BoardCard {
  key: string;
  status: BoardStatus;
  bill: ActiveTab;
  lines: readonly CartLine[];
  /** All that the bill has. */
  order: readonly CartLine[];
  since: string;
  /** Which of the bill's rounds it is; missing when the card stands for all of them. */
  round?: { nth: number; of: number };
}

const STATUS_OF: Record<KitchenState, BoardStatus> = {
  held: 'baru',
  pending: 'baru',
  preparing: 'proses',
  ready: 'siap',
  served: 'tersaji',
  cancelled: 'tersaji',
};

/** What guests have cut between them is one dish here, also while they pay one after the other. */
export function dishesOf({ lines }: Pick<ActiveTab, 'lines'>): Pick<ActiveTab, 'lines'> {
  const isGone = ({ kitchen_state }: OrderLine) => kitchen_state === 'cancelled';
  const standing = wholeDishes(lines.filter((line) => !isGone(line)));
  return { lines: [...standing, ...wholeDishes(lines.filter(isGone), standing)] };
}

/** By the least advanced dish. */
export const boardStatus = ({ collectiveState }: Pick<SentBatch, 'collectiveState'>): BoardStatus =>
  STATUS_OF[collectiveState ?? 'served'];

export const isPaid = ({ status }: Pick<ActiveTab, 'status'>): boolean => status === 'closed';

/**
 * A card for each round that the kitchen still has. Once the guests have everything, one card for the whole bill
 * waits for the payment. Without a display in the kitchen nobody says how far it is.
 */
export function explodeByBatch(
  bill: ActiveTab,
  lines: readonly CartLine[],
  usesKds: boolean,
): readonly BoardCard[] {
  // The earliest first.
  const rounds = [...groupSentLinesByBatch(lines)].sort((a, b) =>
    a.batchSentAt < b.batchSentAt ? -1 : a.batchSentAt > b.batchSentAt ? 1 : 0,
  );
  const cooking = usesKds ? rounds.filter((round) => boardStatus(round) !== 'tersaji') : [];
  if (cooking.length === 0) {
    return isPaid(bill)
      ? []
      : [{ key: bill.id, status: 'tersaji', bill, lines, order: lines, since: bill.opened_at }];
  }
  return cooking.map((round) => ({
    key: `${bill.id}::${round.batchId}`,
    status: boardStatus(round),
    bill,
    lines: boardCardLines(round.lines),
    order: lines,
    since: waitsSince(round.batchSentAt || bill.opened_at, bill),
    round: { nth: rounds.indexOf(round) + 1, of: rounds.length },
  }));
}

/** What was ordered for a later hour isn't late before. */
const waitsSince = (sentAt: string, { wanted_at }: ActiveTab): string =>
  wanted_at ? new Date(waitedForSince(Date.parse(sentAt), wanted_at)).toISOString() : sentAt;

const isCancelled = ({ kitchenState }: CartLine) => kitchenState === 'cancelled';

/** What was cancelled stands below the rest. */
const boardCardLines = (lines: readonly CartLine[]): CartLine[] => [
  ...lines.filter((line) => !isCancelled(line)),
  ...lines.filter(isCancelled),
];

/** Who has waited longest comes first. Guests who have everything wait for nothing. */
export const bySince = (a: BoardCard, b: BoardCard): number =>
  Number(a.status === 'tersaji') - Number(b.status === 'tersaji') ||
  (a.since < b.since ? -1 : a.since > b.since ? 1 : 0);

/** Its guests have ordered by themselves, and the kitchen waits for their payment. */
export const isHeldBack = ({ lines }: Pick<BoardCard, 'lines'>): boolean =>
  lines.some(({ kitchenState }) => kitchenState === 'held');

/** What a tap on the card's button moves. Lines that the server hasn't named yet can't be moved. */
export function advanceableLineIds({ status, lines }: Pick<BoardCard, 'status' | 'lines'>): string[] {
  if (status === 'tersaji') return [];
  const { from } = ADVANCE[status];
  return lines.flatMap(({ kitchenState, serverLineId }) =>
    serverLineId && kitchenState === from ? serverLineId : [],
  );
}

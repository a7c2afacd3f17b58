import { findActiveTab } from '../../api/bills/tabsCache';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import type { OpenTablePlayer, RentalSession } from '../../api/rental/rentalBoard';
import type { BillDue } from '../board/billDue';
import { dueOfPlayers } from '../board/dueOfPlayers';

interface Payment {
  /** Whose bills are paid. Nobody's, where all have paid. */
  players: readonly Pick<OpenTablePlayer, 'order_id'>[];
  amount: number;
  /** How many of the chosen ones are asked; 0 where it is for all. */
  chosen: number;
  /** What their deposit takes off it. */
  ahead: number;
  /** It was more than all of them owe. */
  isTooMuch: boolean;
}

/**
 * The next payment at a table where everybody pays for themselves. What was paid ahead stands on the bill with which they
 * began; what that one doesn't need is for whoever pays next.
 */
export function whoPays(
  session: RentalSession,
  players: readonly OpenTablePlayer[],
  selected: readonly OpenTablePlayer[],
  { now, dueOf }: { now: number; dueOf: Pick<BillDue, 'ofPlayers' | 'back'> },
): Payment {
  const unpaid = players.filter(({ order_id }) => hasUnpaid(order_id));
  const first = session.order_id ? findActiveTab(session.order_id) : null;
  const isFirst = ({ order_id }: OpenTablePlayer) =>
    resolveOrderId(order_id) === resolveOrderId(session.order_id ?? '');
  const isSomebodys = players.some(isFirst);
  // Whoever goes elsewhere takes it along.
  const isHere = isSomebodys || first?.table_id === session.table_id;
  const ahead = first && isHere ? dueOf.back(first.id) : 0;
  // Whoever had it was taken off the table, and the money on it is still that of them all.
  const nobodys = first && ahead > 0 && !isSomebodys ? [{ order_id: first.id }] : [];
  const withNobodys: typeof dueOf.ofPlayers = (due) =>
    dueOf.ofPlayers([...due, ...nobodys.map(({ order_id }) => ({ orderId: order_id, overtime: 0 }))]);
  const owed = (some: readonly OpenTablePlayer[], ofPlayers = withNobodys) =>
    dueOfPlayers(session, some, now, { ofPlayers });
  const others = unpaid.filter((player) => !isFirst(player));
  const chosen = unpaid.filter((player) => selected.includes(player));
  const asked = ahead > 0 ? unpaid.filter((player) => isFirst(player) || chosen.includes(player)) : chosen;
  const amount = chosen.length > 0 ? owed(asked) : 0;
  // Where nothing is left to pay for the chosen ones, the button is for all.
  return amount > 0
    ? { players: [...asked, ...nobodys], amount, chosen: chosen.length, ahead, isTooMuch: false }
    : {
        players: [...unpaid, ...nobodys],
        amount: owed(unpaid),
        chosen: 0,
        ahead,
        isTooMuch: ahead > owed(others, dueOf.ofPlayers),
      };
}

/** Something stands on an open bill, whether it was paid for ahead or not. */
const hasUnpaid = (orderId: string): boolean =>
  findActiveTab(orderId)?.lines.some(({ kitchen_state }) => kitchen_state !== 'cancelled') ?? false;

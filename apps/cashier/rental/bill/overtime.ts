import type { PlayerTime } from '@meradin/domain/rental/bill/ticketsAt';
import { unpaidOvertime } from '@meradin/domain/rental/bill/unpaidTime';
import { isOvertimeOf } from '../../api/bills/playChanges';
import { findActiveTab } from '../../api/bills/tabsCache';
import { addOvertime } from '../../api/bills/tabsOvertime';
import { getPairing } from '../../api/device/pairing';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import type { OpenTablePlayer, RentalSession } from '../../api/rental/rentalBoard';
import { sessionNow } from '../board/sessionAlarm';
import { isOpenTable, overtimeLine, overtimeOf, timeOfPlayer } from '../session/openTable';
import { getRentalView, rentalNow } from '../session/rentalStore';

interface Late {
  session: RentalSession;
  player: OpenTablePlayer;
  at: number;
  /** What they owe for playing past their tickets, and how much of it the bill has. */
  owed: PlayerTime;
  billed: PlayerTime;
}

/** Those whose bill this is, at tables where everybody pays for themselves. */
export function playersOnBill(orderId: string): Pick<Late, 'session' | 'player'>[] {
  const outletId = getPairing()?.outletId;
  const id = resolveOrderId(orderId);
  return (outletId ? getRentalView(outletId).sessions.filter(isOpenTable) : []).flatMap((session) =>
    session.players.flatMap((player) =>
      player.status === 'playing' && resolveOrderId(player.order_id) === id ? { session, player } : [],
    ),
  );
}

/** A table that was closed is played at no longer, though a bill that others had paid by mistake is open again. */
const playedBy = (session: RentalSession, now: number): number =>
  Math.min(now, session.stopped_at ?? Number.POSITIVE_INFINITY);

/** What a player owes on their open bill for playing past their tickets. Others may have paid it apart. */
export function owedOvertime(session: RentalSession, player: OpenTablePlayer, now: number): PlayerTime {
  const { lines = [], paid_apart = [] } = findActiveTab(player.order_id) ?? {};
  return unpaidOvertime(overtimeOf(session, player, playedBy(session, now)), player.tickets ?? [], {
    onBill: timeOfPlayer({ lines }, session, player),
    paidApart: paid_apart.filter((line) => isOvertimeOf(line, player.id)),
  });
}

/** Players whose open bill doesn't say what they have played past their tickets by now. */
export function lateOnBill(orderId: string): Late[] {
  const id = resolveOrderId(orderId);
  const players = playersOnBill(id);
  const bill = players.length > 0 ? findActiveTab(id) : null;
  if (!bill) return [];
  return players.flatMap(({ session, player }) => {
    const at = playedBy(session, sessionNow(session, rentalNow(session.outlet_id)));
    const owed = owedOvertime(session, player, at);
    const billed = { minutes: 0, net: 0, tax: 0 };
    for (const line of bill.lines) {
      if (line.kitchen_state === 'cancelled' || !isOvertimeOf(line, player.id)) continue;
      billed.minutes += Number(line.rental_detail?.['overtimeMinutes']);
      billed.net += line.line_total;
      billed.tax += line.tax_amount_fixed ?? 0;
    }
    const isSame = owed.net === billed.net && owed.tax === billed.tax;
    return isSame ? [] : { session, player, at, owed, billed };
  });
}

/** Whoever pays a bill also pays for that. A second press adds nothing. */
export async function billOvertime(orderId: string | null): Promise<void> {
  if (!orderId) return;
  await Promise.all(
    lateOnBill(orderId).map(({ session, player, at, owed }) =>
      addOvertime({
        sessionId: session.id,
        playerId: player.id,
        localOrderId: orderId,
        billedAt: at,
        charged: owed,
        line: owed.minutes > 0 ? overtimeLine(player, owed, session.record.snapshot) : null,
      }),
    ),
  );
}

/*
 * Sends what happens to a rental session after its start: events, stops, tickets and overtime. If
 * the start was refused, or a player has no server id yet, the entry is set apart without a
 * request. A late event or stop may be dropped with a notice, while a ticket is kept, since it was
 * sold.
 */
import type { SoldRentalTicket } from '@meradin/wire/rental/rentalSessions';
import { apiErrorCode } from '../../http/errors';
import { sendEntry } from '../drainRequest';
import { isPlaceholderId } from '../ids/placeholders';
import type { DrainOutcome } from '../outcome';
import type { EntryOf } from '../queue/entry';
import { acked, type DrainSteps, notYetSynced, type PassContext } from '../step';
import { firstComeFailure, rentalFailure, startRefused } from './rentalFailure';
import { settled } from './settled';

async function followUp(
  entry: EntryOf<'rentalEvent' | 'rentalStop' | 'rentalOpenTableClose'>,
  pass: PassContext,
): Promise<DrainOutcome> {
  const { sessionId } = entry;
  const orphan = startRefused(pass.refused(), sessionId);
  if (orphan) return orphan;
  try {
    await sendEntry(entry);
    return acked;
  } catch (error) {
    // An unpaid open table can't be closed by sending the same close again, so the entry is
    // dropped and the cashier is told.
    if (entry.kind !== 'rentalOpenTableClose' || apiErrorCode(error) !== 'open_table_unpaid')
      return rentalFailure(error, sessionId);
    const unpaid = { sessionId, byDeviceId: null, reason: 'open_table_unpaid' } as const;
    return { outcome: 'acked', rentalStateChanged: [unpaid] };
  }
}

export const rentalSteps: DrainSteps = {
  rentalEvent: followUp,
  rentalStop: followUp,
  rentalOpenTableClose: followUp,

  async rentalTicket(entry, pass) {
    const { sessionId, player, localOrderId, clientEventId } = entry;
    const orphan = startRefused(pass.refused(), sessionId) ?? withoutPlayer(entry);
    if (orphan) return orphan;
    try {
      const { player_id, order_id } = await sendEntry<SoldRentalTicket>(entry);
      // A bill first made by this ticket gets its server id here. One that had a server id needs
      // no rewrite.
      const isBillMade = isPlaceholderId(localOrderId) && order_id;
      return {
        outcome: 'acked',
        ...('new' in player && player_id && { otherIds: { [`local:${clientEventId}`]: player_id } }),
        ...(isBillMade && { idRewrite: { localOrderId, orderId: order_id, orderNumber: '' } }),
      };
    } catch (error) {
      return firstComeFailure(error, sessionId);
    }
  },

  rentalOvertime: async (entry, pass) =>
    startRefused(pass.refused(), entry.sessionId) ?? unknownPlayer(entry.playerId) ?? settled(entry),
};

/**
 * A new player needs a synced bill only when joining an existing one.
 */
function withoutPlayer({ player, localOrderId }: EntryOf<'rentalTicket'>): DrainOutcome | null {
  if ('id' in player) return unknownPlayer(player.id);
  return player.new.bonMode === 'existing' ? notYetSynced('parent tab', localOrderId) : null;
}

/**
 * A prefix that is still there means no server id has replaced it.
 */
const unknownPlayer = (id: string): DrainOutcome | null =>
  id.startsWith('local:') ? { outcome: 'quarantine', error: `player ${id} not synced` } : null;

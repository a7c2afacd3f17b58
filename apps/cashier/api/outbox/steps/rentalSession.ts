import type { BillRentalOvertime, NewRentalTicket } from '@meradin/wire/rental/rentalSessions';
import { apiErrorCode } from '../../http/errors';
import {
  postRentalCloseOpenTable,
  postRentalEvent,
  postRentalOvertime,
  postRentalStop,
  postRentalTicket,
} from '../../rental/rentalSessions';
import { isPlaceholderId } from '../ids/placeholders';
import type { DrainOutcome } from '../outcome';
import type { EntryOf } from '../queue/entry';
import { rentalSentAt } from '../rentalSentAt';
import { acked, type DrainStep, notYetSynced, type PassContext } from '../step';
import { firstComeFailure, rentalFailure, startRefused } from './rentalFailure';
import { rentalRequest, toldTicket } from './rentalStart';
import { settled } from './settled';

type FollowUp = EntryOf<'rentalEvent' | 'rentalStop' | 'rentalOpenTableClose'>;

const withSentAt = <Body extends FollowUp['body']>({
  body,
  enqueuedAt,
}: Pick<FollowUp, 'enqueuedAt'> & { body: Body }): Body => ({
  ...body,
  device_sent_at: rentalSentAt(body.device_sent_at, enqueuedAt),
});

async function followUp(
  { sessionId }: FollowUp,
  pass: PassContext,
  send: () => Promise<unknown>,
  failure = rentalFailure,
): Promise<DrainOutcome> {
  const orphan = startRefused(pass.refused(), sessionId);
  if (orphan) return orphan;
  try {
    await send();
    return acked;
  } catch (error) {
    return failure(error, sessionId);
  }
}

export const drainRentalEvent: DrainStep<'rentalEvent'> = (entry, pass) =>
  followUp(entry, pass, () => {
    const offline = entry.authoredOffline === true && { authored_offline: true };
    const body = { ...withSentAt(entry), ...offline };
    return postRentalEvent(entry.sessionId, body, rentalRequest(entry));
  });

export const drainRentalStop: DrainStep<'rentalStop'> = (entry, pass) =>
  followUp(entry, pass, () => postRentalStop(entry.sessionId, withSentAt(entry), rentalRequest(entry)));

export const drainRentalOpenTableClose: DrainStep<'rentalOpenTableClose'> = (entry, pass) =>
  followUp(
    entry,
    pass,
    () => postRentalCloseOpenTable(entry.sessionId, withSentAt(entry), rentalRequest(entry)),
    (error, sessionId) =>
      apiErrorCode(error) === 'open_table_unpaid'
        ? {
            outcome: 'acked',
            rentalStateChanged: [{ sessionId, byDeviceId: null, reason: 'open_table_unpaid' }],
          }
        : rentalFailure(error, sessionId),
  );

export const drainRentalTicket: DrainStep<'rentalTicket'> = async (entry, pass) => {
  const { sessionId, player, localOrderId, clientEventId, soldAtDevice } = entry;
  const orphan = startRefused(pass.refused(), sessionId) ?? withoutPlayer(entry);
  if (orphan) return orphan;
  const body: NewRentalTicket = {
    client_event_id: clientEventId,
    player: playerOnWire(entry),
    package_id: entry.packageId,
    ticket_told: toldTicket(entry),
    sold_at_device: soldAtDevice,
    device_sent_at: rentalSentAt(soldAtDevice, entry.enqueuedAt),
    device_id: entry.deviceId,
    ...(entry.authoredOffline === true && { authored_offline: true }),
  };
  try {
    const { player_id, order_id } = await postRentalTicket(sessionId, body, rentalRequest(entry));
    const isBillMade = isPlaceholderId(localOrderId) && order_id;
    return {
      outcome: 'acked',
      ...('new' in player && player_id && { otherIds: { [`local:${clientEventId}`]: player_id } }),
      ...(isBillMade && { idRewrite: { localOrderId, orderId: order_id, orderNumber: '' } }),
    };
  } catch (error) {
    return firstComeFailure(error, sessionId);
  }
};

export const overtimeBody = (
  { clientEventId, playerId, billedAt, deviceId, charged }: EntryOf<'rentalOvertime'>,
  sentAt = billedAt,
): BillRentalOvertime => ({
  client_event_id: clientEventId,
  player_id: playerId,
  billed_at_device: billedAt,
  device_sent_at: sentAt,
  device_id: deviceId,
  charged,
});

export const drainRentalOvertime: DrainStep<'rentalOvertime'> = async (entry, pass) => {
  const { sessionId, playerId, billedAt, enqueuedAt } = entry;
  const orphan = startRefused(pass.refused(), sessionId) ?? unknownPlayer(playerId);
  if (orphan) return orphan;
  const body = overtimeBody(entry, rentalSentAt(billedAt, enqueuedAt));
  return settled(postRentalOvertime(sessionId, body, rentalRequest(entry)));
};

function withoutPlayer({ player, localOrderId }: EntryOf<'rentalTicket'>): DrainOutcome | null {
  if ('id' in player) return unknownPlayer(player.id);
  return player.new.bonMode === 'existing' ? notYetSynced('parent tab', localOrderId) : null;
}

const unknownPlayer = (id: string): DrainOutcome | null =>
  id.startsWith('local:') ? { outcome: 'quarantine', error: `player ${id} not synced` } : null;

function playerOnWire(entry: EntryOf<'rentalTicket'>): NewRentalTicket['player'] {
  if ('id' in entry.player) return entry.player;
  const { label, memberCustomerId, bonMode, bonClientEventId } = entry.player.new;
  return {
    new: {
      label,
      member_customer_id: memberCustomerId,
      ...(bonMode === 'existing'
        ? { order_id: entry.localOrderId }
        : { client_event_id: bonClientEventId ?? entry.clientEventId }),
    },
  };
}

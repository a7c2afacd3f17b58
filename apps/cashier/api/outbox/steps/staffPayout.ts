/*
 * Turns a queued payout to service staff into the server's request and sends it, once the shift it
 * was paid from is known there.
 */
import type { NewStaffPayout } from '@meradin/wire/service/staffPayouts';
import { sendEntry } from '../drainRequest';
import type { EntryOf } from '../queue/entry';
import { type DrainStep, notYetSynced } from '../step';
import { settled } from './settled';

/**
 * The shift decides the source: with one the money came from the drawer, without one from outside.
 */
export const staffPayoutBody = (entry: EntryOf<'staffPayout'>): NewStaffPayout => ({
  client_event_id: entry.clientEventId,
  client_created_at: entry.clientCreatedAt,
  outlet_id: entry.outletId,
  service_staff_id: entry.staffId,
  commission_minor: entry.commissionMinor,
  tips_minor: entry.tipsMinor,
  source: entry.shiftId ? 'drawer' : 'outside',
  shift_id: entry.shiftId,
  device_id: entry.deviceId,
  owed_seen_minor: entry.owedSeenMinor,
  actor_user_id: entry.actorUserId,
  manager_override_user_id: entry.managerOverrideUserId,
});

/** They have their money: the server books it, whatever it knows by then. */
export const drainStaffPayout: DrainStep<'staffPayout'> = async (entry) => {
  // A payout without a shift has nothing to wait for and goes on; otherwise the outcome for a
  // missing parent is returned and nothing is sent.
  const orphan = entry.shiftId && notYetSynced('parent shift', entry.shiftId);
  if (orphan) return orphan;
  return settled(
    sendEntry(entry, 'POST', '/v1/staff-payouts', {
      ...staffPayoutBody(entry),
      actor_authenticated_offline: entry.authoredOffline === true,
      queued: true,
    }),
  );
};

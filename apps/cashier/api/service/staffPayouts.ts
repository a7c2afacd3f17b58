import { splitPayout } from '@meradin/domain/shift/staffPayout';
import type {
  PayoutAnswer,
  PayoutBalance,
  PayoutBalances,
  PersonAccount,
  UndoStaffPayout,
} from '@meradin/wire/service/staffPayouts';
import { apiFetch, apiSend } from '../http/client';
import { getPairedDeviceId } from '../http/pairedDevice';
import { isOfflineConfirmed } from '../online/onlineStatus';
import { resolveOrderId } from '../outbox/ids/serverIds';
import type { EntryOf } from '../outbox/queue/entry';
import { getLists } from '../outbox/queue/lists';
import { isLocalShiftId } from '../shift/shifts';
import { newWrite } from '../write/newWrite';
import { holdPaymentWhile } from '../write/paymentInProgress';
import { raceOrEnqueue } from '../write/raceOrEnqueue';
import { sendWrite } from '../write/sendWrite';

export type { PayoutBalance, PayoutBalances, PersonAccount };

/** Of a manager who agreed. Without a token only this device has seen the PIN. */
export interface PayoutApproval {
  userId: string;
  token: string;
}

const withApproval = (approval: PayoutApproval | null) =>
  approval?.token ? { headers: { 'X-Manager-Override': `Bearer ${approval.token}` } } : {};

export const fetchPayoutBalances = (outletId: string, approval: PayoutApproval | null = null) =>
  apiFetch<PayoutBalances>(`/v1/staff-payouts/balances?outlet_id=${encodeURIComponent(outletId)}`, {
    revalidateBootReuse: true,
    ...withApproval(approval),
  });

export const fetchPersonAccount = (staffId: string, approval: PayoutApproval | null = null) =>
  apiFetch<PersonAccount>(`/v1/staff-payouts/people/${encodeURIComponent(staffId)}`, {
    revalidateBootReuse: true,
    ...withApproval(approval),
  });

export interface Payout {
  /** The same for each try of one payout. */
  clientEventId: string;
  outletId: string;
  balance: PayoutBalance;
  amount: number;
  /** The shift whose drawer it comes out of; null: not out of a drawer. */
  shiftId: string | null;
  name: string;
  actorUserId: string;
  approval: PayoutApproval | null;
}

/** Longer than for a sale: a refusal has to be known before the cash leaves the drawer. */
const ANSWER_PATIENCE_MS = 3_000;

/** It was the wrong person or amount: it counts no more. */
export const undoPayout = (
  id: string,
  body: UndoStaffPayout,
  approval: PayoutApproval | null = null,
): Promise<PayoutAnswer> =>
  apiSend('POST', `/v1/staff-payouts/${encodeURIComponent(id)}/undo`, body, { approval: approval?.token });

/** Pays somebody. Without an answer the payout waits, and nobody has to press again. Answers what was booked, if known. */
export async function payStaff(payout: Payout): Promise<PayoutAnswer['payout'] | null> {
  const { balance, amount, approval, actorUserId } = payout;
  const { tips, commission } = splitPayout(amount, balance.tips_owed_minor);
  const shiftId = payout.shiftId === null ? undefined : resolveOrderId(payout.shiftId);
  const waits = (shiftId && isLocalShiftId(shiftId)) || approval?.token === '' || isOfflineConfirmed();
  const entry: EntryOf<'staffPayout'> = {
    kind: 'staffPayout',
    ...newWrite(payout.clientEventId),
    outletId: payout.outletId,
    staffId: balance.service_staff_id,
    name: payout.name,
    commissionMinor: commission,
    tipsMinor: tips,
    actorUserId,
    owedSeenMinor: balance.owed_minor,
    ...(shiftId && { shiftId, deviceId: getPairedDeviceId() ?? undefined }),
    ...(approval && { managerOverrideUserId: approval.userId }),
    // A token doesn't last until the queue is sent: then the approver's name has to do.
    ...((waits || approval) && { authoredOffline: true }),
  };
  const send = () => sendWrite<PayoutAnswer>(entry, { approval: approval?.token });
  const sent = await holdPaymentWhile(() => raceOrEnqueue(entry, waits ? null : send, ANSWER_PATIENCE_MS));
  return sent.kind === 'answered' ? sent.answer.payout : null;
}

/** Paid here, and not known to the server yet: what each person got, and how much of it came out of the drawer. */
export function unsentPayouts(outletId: string) {
  const waiting = getLists().queue.flatMap((entry) =>
    entry.kind === 'staffPayout' && entry.outletId === outletId ? entry : [],
  );
  const amountOf = ({ commissionMinor, tipsMinor }: EntryOf<'staffPayout'>) => commissionMinor + tipsMinor;
  const sum = (some: readonly EntryOf<'staffPayout'>[]) =>
    some.reduce((total, entry) => total + amountOf(entry), 0);
  return {
    count: waiting.length,
    amount: sum(waiting),
    fromDrawer: sum(waiting.filter(({ shiftId }) => shiftId)),
    to: (staffId: string) => sum(waiting.filter((entry) => entry.staffId === staffId)),
  };
}

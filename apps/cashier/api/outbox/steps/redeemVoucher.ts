/*
 * Redeems a voucher on a bill that the server knows, and hands a refusal on together with the code
 * and the bill it was meant for.
 */
import type { RedeemVoucher } from '@meradin/wire/customers/vouchers';
import { sendEntry } from '../drainRequest';
import { type DrainStep, notYetSynced } from '../step';
import { settled } from './settled';

export const drainRedeemVoucher: DrainStep<'redeemVoucher'> = async (entry) => {
  const { code, orderId, clientEventId, authoredOffline } = entry;
  const body = {
    order_id: orderId,
    client_event_id: clientEventId,
    actor_authenticated_offline: authoredOffline === true,
  } satisfies RedeemVoucher;
  const path = `/v1/vouchers/${encodeURIComponent(code)}/redeem`;
  // The request stands behind `??`, so it isn't sent while `notYetSynced` objects to the bill's
  // id.
  const outcome =
    notYetSynced('parent order', orderId) ?? (await settled(sendEntry(entry, 'POST', path, body)));
  if (outcome.outcome !== 'quarantine') return outcome;
  return { ...outcome, voucherQuarantined: { code, orderId, reason: outcome.error } };
};

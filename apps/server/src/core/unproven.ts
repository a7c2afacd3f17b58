import { auditEvents, hearAudit, recordAudit } from './audit.ts';
import type { BusinessCall } from './call.ts';
import type { Callers } from './callers.ts';
import type { UserRow } from './identity.ts';
import { mightDo, namedIn } from './mayCall.ts';
import { type Input, type Naming, outletsNamed } from './records.ts';
import { worksAt } from './rights.ts';
import type { Db } from './store/store.ts';

/** What a till calls those writes that money hangs on, by the end of their address. */
const KINDS: readonly [path: string, kind: string][] = [
  ['/sales', 'sale'],
  ['/orders', 'openTab'],
  ['/close-and-pay', 'closeAndPay'],
  ['/partial-pay', 'partialPayment'],
  ['/void', 'voidOrder'],
  ['/refund', 'refundOrder'],
  ['/shifts', 'openShift'],
  ['/shifts/:shift_id/close', 'closeShift'],
  ['/expenses', 'expense'],
  ['/staff-payouts', 'staffPayout'],
  ['/stored-value/topup', 'topUp'],
  ['/debts', 'createDebt'],
  ['/redeem', 'redeemVoucher'],
  ['/bookings', 'serviceBookingCreate'],
  ['/rental/sessions', 'rentalStart'],
  ['/collect', 'titipanCollect'],
];

/**
 * A queue is believed, so that no sale is lost. But the owner hears of it where nobody proves who wrote it, and whoever
 * sends it may not do such a thing or doesn't work there; where its author, or whoever agreed, lacks the right by now;
 * and where its till was there all the time. Call it before the write, and its answer with the result.
 */
export function hearUnproven(
  who: Callers,
  call: BusinessCall,
  sender: UserRow,
  input: Input,
  { path, naming }: { path: string; naming: Naming },
): ((result: unknown) => void) | undefined {
  const { db, caller, isFromQueue, hasHappened, author, claimed, doubted } = call;
  if (!isFromQueue) return undefined;
  const { params, body } = input;
  const named = hasHappened && claimed ? (namedIn(call, body) ?? claimed) : undefined;
  const outlets = outletsNamed(db, naming, input);
  const mightSend = mightDo(who, db, sender) && outlets.every((outlet) => worksAt(sender, outlet));
  const isTrusted = author !== undefined || mightSend;

  const notes = hearAudit(db);
  return (result) => {
    // Not in the name of whoever brings it: they may have been asleep.
    if (named && named.id !== sender.id) {
      const theirs = notes.filter(({ actor_user_id: by }) => by === named.id || by === sender.id);
      // The account is whoever's the till is. A PIN is one person's, who may have named another for their own doing.
      const broughtBy = caller.who === 'staff' && { sender_user_id: sender.id };
      for (const { id } of theirs) {
        db.update(auditEvents, id, { actor_user_id: named.id, is_unproven: true, ...broughtBy });
      }
    }
    if (isTrusted && doubted.size === 0) return;
    for (const { id } of notes) db.update(auditEvents, id, { is_unproven: true, sender_user_id: sender.id });
    if (notes.length > 0) return;
    const lacksRight = !isTrusted || [...doubted].some((doubt) => doubt !== 'time' && doubt !== 'terms');
    const { type } = (body ?? {}) as { type?: string };
    const kind = path.endsWith('/till-movements') ? type : KINDS.find(([end]) => path.endsWith(end))?.[1];
    const said = { ...idsIn(body), ...idsIn(result), ...idsIn(params) };
    const outlet_id = outlets[0] ?? null;
    recordAudit(db, {
      event_type: 'sent_unproven',
      outlet_id,
      order_id: said.order_id,
      // What belongs to no bill stands in the report of the shift.
      shift_id: said.shift_id ?? (said.order_id || !outlet_id ? null : runningShift(db, outlet_id)),
      actor_user_id: (author ?? named)?.id,
      sender_user_id: sender.id,
      is_unproven: true,
      payload_summary: lacksRight
        ? 'sender_without_right'
        : doubted.has('terms')
          ? 'old_terms_told'
          : 'till_was_connected',
      details: { amount: amountIn(body), ...(kind && { kind }) },
    });
  };
}

const idsIn = (fields: unknown) => {
  const { order_id, shift_id } = (fields ?? {}) as Partial<Record<string, string>>;
  return { ...(order_id && { order_id }), ...(shift_id && { shift_id }) };
};

function amountIn(body: unknown): unknown {
  const { amount, amount_minor, grand_total, payment, counted_cash } = (body ?? {}) as Record<
    string,
    unknown
  >;
  const paid = (payment as { amount?: number } | undefined)?.amount;
  return amount ?? amount_minor ?? grand_total ?? paid ?? counted_cash;
}

function runningShift(db: Db, outlet: string): string | null {
  const [shift] = db.select<{ id: string }>(
    'SELECT id FROM shifts WHERE outlet_id = :outlet AND closed_at IS NULL',
    { outlet },
  );
  return shift?.id ?? null;
}

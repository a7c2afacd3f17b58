/*
 * Runs the exchange of an owner's code: it loads the owners who can be asked, has a code sent, and
 * checks the digits typed. A sent code is saved under its `cartKey`, so that a sheet opened again
 * for the same amount and base can go on with it. `busy` admits one request at a time. A code
 * leaves the store once it is accepted or can't be used any more, while other failures keep it for
 * another try.
 */
import type { CodeRecipients, DiscountApproval, DiscountCode } from '@meradin/wire/promo/discountApprovals';
import { useEffect, useRef, useState } from 'react';
import { getPairing } from '../../../api/device/pairing';
import { apiErrorCode } from '../../../api/http/errors';
import { translateApiError } from '../../../api/http/translateApiError';
import { useOnlineStatus } from '../../../api/online/onlineStatus';
import {
  approvePaymentByCode,
  fetchCodeRecipients,
  requestDiscountCode,
  verifyDiscountCode,
} from '../../../api/promo/discountApprovals';
import { newClientEventId } from '../../../api/write/clientEventId';
import { useT } from '../../../i18n/I18nProvider';
import {
  bindCartRef,
  cartRefFor,
  dropOwnerCodeSession,
  heldOwnerCodeSession,
  liveOwnerCodeSession,
  type OwnerCodeSession,
  saveOwnerCodeSession,
} from '../ownerCodes';
import type { OverLimitQuestion } from './askOverLimit';

/**
 * Reaching this length starts the check without a press.
 */
const LENGTH = 6;
/** After these the code is worth nothing any more. */
const OVER = [
  'discount_code_expired',
  'discount_code_used',
  'discount_code_not_found',
  'discount_code_locked',
];
/**
 * Whole seconds, the unit in which `server_time` is compared below.
 */
const secondsNow = () => Math.floor(Date.now() / 1000);

/** To a discount, or by a token to a payment. */
export type OwnersWord = { approval: DiscountApproval } | { token: string };

/** Sends an owner the code for one discount and takes it in. What was sent waits while the sheet is closed. */
export function useOwnerCode(question: OverLimitQuestion, onApproved: (given: OwnersWord) => void) {
  const t = useT();
  const { cartKey, amount, base } = question;
  const isOffline = useOnlineStatus() === 'offline';
  // Read once, on mounting; a question that changes later doesn't load another session.
  const [session, setSession] = useState(() => liveOwnerCodeSession(cartKey, amount, base, secondsNow()));
  const [recipients, setRecipients] = useState<CodeRecipients['recipients'] | null>(null);
  const [picked, setPicked] = useState(session?.recipientId ?? '');
  const [digits, setDigits] = useState('');
  const [busy, setBusy] = useState<'send' | 'verify' | null>(null);
  const [fault, setFault] = useState<string | null>(null);
  // One press may be repeated, and counts as one try.
  const typed = useRef({ code: '', id: '' });

  // Runs again when the connection returns, so a sheet opened offline gets its list then.
  useEffect(() => {
    if (isOffline) return;
    fetchCodeRecipients(getPairing()?.outletId ?? '')
      .then(({ recipients: found }) => {
        setRecipients(found);
        // An owner picked already, or restored with the session, stays picked; otherwise the first
        // one found is.
        setPicked((now) => now || (found[0]?.user_id ?? ''));
      })
      .catch((error) => setFault(translateApiError(error, t, 'ownerCode.failed')));
  }, [isOffline, t]);

  const send = async () => {
    if (busy || !picked || isOffline) return;
    setBusy('send');
    setFault(null);
    const { paymentId } = question;
    // A correction of a payment ties the cart's reference to that payment, a discount uses the
    // cart's own. The same reference is saved with the session and compared after the check.
    const cartRef = paymentId ? bindCartRef(cartKey, paymentId) : cartRefFor(cartKey);
    try {
      const { orderId, orderRef, reason } = question;
      const code = await requestDiscountCode({
        outlet_id: getPairing()?.outletId ?? '',
        recipient_user_id: picked,
        cart_ref: cartRef,
        order_id: orderId,
        payment_id: paymentId,
        order_ref: orderRef.slice(0, 60),
        reason: reason?.slice(0, 80),
        amount,
        base,
      });
      // A code that went out neither way can't be read out by anybody, so it counts as a failure
      // and is not saved.
      if (!code.sent.whatsapp && !code.sent.email) throw new Error('undelivered');
      const sent = sessionOf(code, { cartKey, cartRef, amount, base, recipientId: picked });
      saveOwnerCodeSession(sent);
      setSession(sent);
    } catch (error) {
      setFault(translateApiError(error, t, 'ownerCode.failed'));
      // The limit concerns sending only. The earlier code stays, with no sends left.
      if (session && apiErrorCode(error) === 'discount_code_resend_limit')
        setSession({ ...session, code: { ...session.code, sendsLeft: 0 } });
    }
    setBusy(null);
  };

  const verify = async (code: string) => {
    if (busy || !session || code.length !== LENGTH) return;
    // The same digits keep their id: if 123456 gets no answer and is typed again, the server can
    // recognise the repeat. Other digits get a new id and are a new try.
    if (typed.current.code !== code) typed.current = { code, id: newClientEventId() };
    setBusy('verify');
    setFault(null);
    const { cartRef } = session;
    try {
      const entered = { client_event_id: typed.current.id, code };
      const given = question.paymentId
        ? { token: (await approvePaymentByCode(session.code.id, entered)).override_token }
        : { approval: await verifyDiscountCode(session.code.id, entered) };
      // The order may have become another one meanwhile.
      if (!heldOwnerCodeSession(cartKey, cartRef, session.code.id)) throw new Error('another order');
      // Dropped before the caller hears of it, so that a used code isn't offered again. `busy`
      // stays on 'verify' after success, which blocks a second check.
      dropOwnerCodeSession(cartKey);
      onApproved(given);
      return;
    } catch (error) {
      const refusal = apiErrorCode(error);
      const left = refusal === 'discount_code_wrong' ? triesLeftOf(error) : null;
      // With no tries left, or a refusal from `OVER`, the session goes and the sheet offers to
      // send again. A wrong code with 2 tries left keeps it and names the 2; a failed connection
      // keeps it, too.
      if (left === 0 || (refusal && OVER.includes(refusal))) {
        dropOwnerCodeSession(cartKey);
        setSession(null);
      }
      setFault(
        left === null
          ? translateApiError(error, t, 'ownerCode.failed')
          : left > 0
            ? t('ownerCode.wrongTpl', { n: left })
            : t('ownerCode.triesOutTpl', { name: session.code.recipientName }),
      );
      // Emptied after each failure, which also lets the input show its error, as it does so only
      // while empty.
      setDigits('');
    }
    setBusy(null);
  };

  return {
    session,
    recipients,
    picked,
    digits,
    busy,
    fault,
    isOffline,
    send,
    pick: setPicked,
    type: (next: string) => {
      setDigits(next);
      // Passes `next` on, because `digits` still holds the former value until the next render.
      if (next.length === LENGTH) void verify(next);
    },
    submit: () => void verify(digits),
    isComplete: digits.length === LENGTH,
  };
}

/**
 * Turns the server's answer into what is stored. `clockOffset` is the server's clock minus the
 * device's: with the server at 1000 and the device at 940 it is 60, which lets the expiry be
 * judged on a device whose clock is wrong.
 */
const sessionOf = (
  code: DiscountCode,
  about: Omit<OwnerCodeSession, 'code' | 'clockOffset'>,
): OwnerCodeSession => ({
  ...about,
  code: {
    id: code.discount_code_id,
    expiresAt: code.expires_at,
    recipientName: code.recipient_name,
    sent: code.sent,
    isKept: code.is_kept === true,
    sendsLeft: code.sends_left,
    triesLeft: code.tries_left,
  },
  clockOffset: code.server_time - secondsNow(),
});

/**
 * Null means that the number is unknown. It must not become 0, which would throw the session away.
 */
function triesLeftOf(error: unknown): number | null {
  const { body } = error as { body?: { tries_left?: unknown } };
  return typeof body?.tries_left === 'number' ? body.tries_left : null;
}

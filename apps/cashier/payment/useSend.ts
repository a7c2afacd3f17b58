/*
 * Works out by which channels a receipt can go, whether it can go now, and what to tell the
 * cashier afterwards. The channel, what is typed and the connection decide between a request to
 * the server and a WhatsApp link opened on this device. Both end in one note, where a problem
 * comes before a success. Changing the channel clears that note, and a failure that comes after
 * the sheet has closed names whom it was for.
 */
import { localIDPhone } from '@meradin/domain/contact/localIDPhone';
import { waMeLink, waShareLink } from '@meradin/domain/contact/waMeLink';
import type { SentReceipt } from '@meradin/wire/payment/receipts';
import { useEffect, useRef, useState } from 'react';
import { Linking } from 'react-native';
import { apiErrorCode } from '../api/http/errors';
import { useOnlineStatus } from '../api/online/onlineStatus';
import { isPlaceholderId } from '../api/outbox/ids/placeholders';
import { resolveOrderId } from '../api/outbox/ids/serverIds';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { sendsReceiptLinks } from '../api/payment/receiptLinks';
import { emailOrderReceipt, whatsappOrderReceipt } from '../api/payment/receipts';
import { useMeAccess, useSendsBy } from '../api/session/me';
import { peekTitipanBoard } from '../api/titipan/board';
import { useT } from '../i18n/I18nProvider';
import type { Translate } from '../i18n/translate';
import { useAttempt } from '../kit/load/useAttempt';
import { type ReceiptCustomer, useCustomerPhone } from './useCustomerPhone';

export type ReceiptChannel = 'wa' | 'email';

/**
 * Codes that aren't listed here, and failures without a code, get the generic text.
 */
const ERROR_KEYS: Record<string, string> = {
  wa_recipient_limit: 'receiptSend.err.recipientLimit',
  email_recipient_limit: 'receiptSend.err.recipientLimit',
  wa_daily_limit: 'receiptSend.err.dailyLimit',
  email_daily_limit: 'receiptSend.err.dailyLimit',
  no_whatsapp_target: 'txdetail.whatsapp.err.noTarget',
  no_email_target: 'receiptSend.err.noAddress',
  wa_invalid_phone: 'txdetail.whatsapp.err.invalidPhone',
  wa_rate_limited: 'txdetail.whatsapp.err.rateLimited',
  wa_unavailable: 'txdetail.whatsapp.err.unavailable',
  wa_disabled: 'txdetail.whatsapp.err.disabled',
  wa_send_failed: 'txdetail.whatsapp.err.sendFailed',
};

/** Some businesses send no receipts by WhatsApp. Until the server has said so, they do. */
export const useWaReceiptsEnabled = (): boolean => useMeAccess()?.wa_receipts_enabled !== false;

const whyNotSent = (failure: unknown, t: Translate) =>
  t(ERROR_KEYS[apiErrorCode(failure) ?? ''] ?? 'receiptSend.err.generic');

/**
 * Counted without spaces, dashes or a plus: "0812-3456-7" has nine digits and passes.
 */
const DIGITS_AT_LEAST = 9;

/** Whoever has left something said their number then. */
const phoneOnNota = (orderId: string): string => {
  // Reads what the device already holds, without asking the server. The order may still go by the
  // id it got on this device, so it is resolved before it is compared with the rows.
  const rows = peekTitipanBoard(getTillOutlet()?.id ?? '');
  const row = rows?.find(({ order_id }) => order_id === resolveOrderId(orderId));
  return localIDPhone(row?.customer_phone_e164 ?? '');
};

interface SentReceiptOf {
  orderId: string;
  token: string;
  customer?: ReceiptCustomer | undefined;
  /** What the guest reads. */
  text: string;
  onClose: () => void;
}

/**
 * Brings a receipt to the guest's phone. The server sends it where it is connected, once it has the order, and knows how
 * to reach a member whose field is left empty. Else whoever stands here writes from the shop's own WhatsApp.
 */
export function useSend({ orderId, token, customer, text, onClose }: SentReceiptOf) {
  const t = useT();
  const sendsBy = useSendsBy();
  const byWa = useWaReceiptsEnabled();
  // WhatsApp is offered even where the server can't send by it, since the chat can be opened by
  // hand; email needs the server. The list may be empty, and then there is no channel at all.
  const channels: ReceiptChannel[] = sendsReceiptLinks()
    ? [...(byWa ? (['wa'] as const) : []), ...(sendsBy.includes('email') ? (['email'] as const) : [])]
    : [];
  // An order with a placeholder id hasn't reached the server, which couldn't send its receipt even
  // with a connection.
  const isOffline = useOnlineStatus() === 'offline' || isPlaceholderId(orderId);
  const [picked, setChannel] = useState<ReceiptChannel>('wa');
  const [phone, setPhone] = useState(() => phoneOnNota(orderId));
  const [email, setEmail] = useState('');
  const knownPhone = useCustomerPhone(customer);
  const [sent, setSent] = useState<SentReceipt | null>(null);

  // The choice starts as 'wa', which may not be on offer: with email alone, the first channel is
  // email.
  const channel = channels.includes(picked) ? picked : channels[0];
  const byHand = channel === 'wa' && !sendsBy.includes('whatsapp');
  const typed = (channel === 'email' ? email : phone).trim();
  // A ref, because the failure text is made after an await, when the sheet may be gone and its
  // state no longer tells.
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);
  const { busy, problem, setError, attempt } = useAttempt({
    textOf: (failure, t) => {
      const why = whyNotSent(failure, t);
      // By then the next customer may stand here.
      return isOpen.current ? why : `${typed || customer?.name}: ${why}`;
    },
  });
  // The email check is loose: something, an @, something, a dot, something.
  const isWhole =
    channel === 'email' ? /.+@.+\..+/.test(typed) : typed.replace(/\D/g, '').length >= DIGITS_AT_LEAST;
  // By hand it is ready even offline or with an empty field. For the server, an empty field will
  // do if there is a customer, but a half-typed one won't: "0812" blocks sending rather than
  // falling back to the member's number.
  const ready = byHand || ((isWhole || (customer !== undefined && !typed)) && !isOffline && !busy);

  const openChat = async () => {
    // A typed number that gives no link ends in an error and isn't swapped for the known one,
    // which could be somebody else's. With an empty field the known number is tried, then a link
    // that names no recipient.
    const link = typed ? waMeLink(typed, text) : (waMeLink(knownPhone, text) ?? waShareLink(text));
    if (!link) return setError(t('txdetail.whatsapp.err.invalidPhone'));
    // The sheet closes once the link has opened; if that fails it stays, with the error.
    await Linking.openURL(link).then(onClose, () => setError(t('receiptSend.err.noWhatsApp')));
  };
  const send = async () => {
    if (!ready) return;
    if (byHand) return openChat();
    // Takes away the last success, so that it doesn't stand there while the next attempt runs.
    setSent(null);
    await attempt(async () => {
      const by = channel === 'wa' ? whatsappOrderReceipt : emailOrderReceipt;
      // An empty field goes as undefined, which leaves it to the server to find the member's
      // address.
      setSent(await by(orderId, typed || undefined, token));
    });
  };
  const note =
    problem !== null
      ? { tone: 'bad' as const, text: problem }
      : sent?.is_kept
        ? { tone: 'kept' as const, text: t('kept.sample') }
        : sent
          ? { tone: 'ok' as const, text: t('receiptSend.sent', { to: sent.to }) }
          : null;

  const label = byHand
    ? 'receiptSend.openWa'
    : isOffline
      ? 'receiptSend.sendOffline'
      : channel === 'wa'
        ? 'receiptSend.sendWa'
        : 'receiptSend.sendEmail';
  return {
    channels,
    channel,
    // What was said of the other channel doesn't hold for this one. The typed phone and email are
    // kept apart, so both survive the switch.
    setChannel: (next: ReceiptChannel) => {
      setChannel(next);
      setError(null);
      setSent(null);
    },
    phone,
    setPhone,
    email,
    setEmail,
    knowsPhone: !byHand || knownPhone !== null,
    busy,
    note,
    ready,
    send,
    /** Where the server didn't get it through, the shop's own WhatsApp does. */
    openChat: channel === 'wa' && !byHand && problem !== null ? openChat : undefined,
    label: t(label),
  };
}

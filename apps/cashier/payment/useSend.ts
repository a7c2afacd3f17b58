import { useState } from 'react';
import { apiErrorCode } from '../api/http/errors';
import { useOnlineStatus } from '../api/online/onlineStatus';
import { isPlaceholderId } from '../api/outbox/ids/placeholders';
import { emailOrderReceipt, whatsappOrderReceipt } from '../api/payment/receipts';
import { useMeAccess } from '../api/session/me';
import { useT } from '../i18n/I18nProvider';
import type { Translate } from '../i18n/translate';
import { useAttempt } from '../kit/load/useAttempt';

export type ReceiptChannel = 'wa' | 'email';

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

const DIGITS_AT_LEAST = 9;

interface SentReceiptOf {
  orderId: string;
  token: string;
  hasCustomer: boolean;
}

/**
 * Sends a receipt to the guest's phone, which only the server can do, and only once it has the order. Where the order
 * has a customer, an empty field means the number or address that the server knows.
 */
export function useSend({ orderId, token, hasCustomer }: SentReceiptOf) {
  const t = useT();
  const waOn = useWaReceiptsEnabled();
  const isOffline = useOnlineStatus() === 'offline' || isPlaceholderId(orderId);
  const [picked, setChannel] = useState<ReceiptChannel>('wa');
  const [phone, setPhone] = useState('');
  const [email, setEmail] = useState('');
  const { busy, problem, attempt } = useAttempt({ textOf: whyNotSent });
  const [sentTo, setSentTo] = useState<string | null>(null);

  const channel = waOn ? picked : 'email';
  const typed = (channel === 'wa' ? phone : email).trim();
  const isWhole =
    channel === 'wa' ? typed.replace(/\D/g, '').length >= DIGITS_AT_LEAST : /.+@.+\..+/.test(typed);
  const ready = (isWhole || (hasCustomer && !typed)) && !isOffline && !busy;

  const send = async () => {
    if (!ready) return;
    setSentTo(null);
    await attempt(async () => {
      const { to } =
        channel === 'wa'
          ? await whatsappOrderReceipt(orderId, typed || undefined, token)
          : await emailOrderReceipt(orderId, typed || undefined, token);
      setSentTo(to);
    });
  };
  const note =
    sentTo !== null
      ? { ok: true, text: t('receiptSend.sent', { to: sentTo }) }
      : problem !== null
        ? { ok: false, text: problem }
        : null;

  const label = isOffline
    ? 'receiptSend.sendOffline'
    : channel === 'wa'
      ? 'receiptSend.sendWa'
      : 'receiptSend.sendEmail';
  return {
    waOn,
    channel,
    setChannel,
    phone,
    setPhone,
    email,
    setEmail,
    busy,
    note,
    ready,
    send,
    label: t(label),
  };
}

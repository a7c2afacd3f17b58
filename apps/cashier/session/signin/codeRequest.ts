import type { OtpChallenge, OtpRequest, OtpStatus } from '@meradin/wire/otp';
import type { AppLocale } from '../../i18n/lang';
import { authRequest } from './authRequest';

/** What a code is for, and where it goes. */
export type CodeOrder = Omit<OtpRequest, 'locale' | 'holds_secret'>;

/** The server decides whether it sends the code or has the person send a message. */
export const requestCode = (order: CodeOrder, locale: AppLocale): Promise<OtpChallenge> =>
  authRequest('/v1/auth/otp/request', { ...order, locale, holds_secret: true });

/** What redeems a sent message. The secret proves that this device has asked for it. */
export const redeemable = ({ token = '', holder_secret }: OtpChallenge): string =>
  holder_secret ? `${token}.${holder_secret}` : token;

export type MessageStatus = Exclude<OtpStatus['status'], 'pending'>;

// The number is left out: the token says whose message is awaited, and addresses end up in logs.
const fetchStatus = ({ token = '', holder_secret }: OtpChallenge) =>
  authRequest<OtpStatus>(
    `/v1/auth/otp/status?${new URLSearchParams({ token })}`,
    undefined,
    holder_secret ? { 'X-OTP-Holder-Secret': holder_secret } : undefined,
  );

const EVERY_MS = 3000;

/** Waits for the person's message, until the returned function is called or nothing more can come. */
export function watchMessage(challenge: OtpChallenge, onStatus: (status: MessageStatus) => void): () => void {
  let timer: ReturnType<typeof setTimeout>;
  let stopped = false;
  const wait = () => {
    timer = setTimeout(ask, EVERY_MS);
  };
  async function ask() {
    // Without a connection the message may still arrive.
    const status = await fetchStatus(challenge).then(
      (answer) => answer.status,
      () => 'pending' as const,
    );
    if (stopped) return;
    if (status === 'pending' || status === 'wrong_sender') wait();
    if (status !== 'pending') onStatus(status);
  }
  wait();
  return () => {
    stopped = true;
    clearTimeout(timer);
  };
}

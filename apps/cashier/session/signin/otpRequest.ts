import type { OtpChallenge, OtpPurpose, OtpRequest, OtpStatus } from '@meradin/wire/session/otp';
import type { AppLocale } from '../../i18n/lang';
import { authRequest } from './authRequest';

/** Whom a code is for, and where it goes. */
export type OtpTarget = Omit<OtpRequest, 'purpose' | 'locale' | 'holds_secret'>;

/** The server decides whether it sends the code or has the person send a message. */
const requestOtp =
  (purpose: OtpPurpose) =>
  (target: OtpTarget, locale: AppLocale): Promise<OtpChallenge> =>
    authRequest('/v1/auth/otp/request', { purpose, ...target, locale, holds_secret: true });

export const requestLoginOTP = requestOtp('login');
export const requestSignupOTP = requestOtp('signup');
export const requestPasswordResetOTP = requestOtp('reset');

/** What redeems a sent message. The secret proves that this device has asked for it. */
export const holderOtpToken = ({ token = '', holder_secret }: OtpChallenge): string =>
  holder_secret ? `${token}.${holder_secret}` : token;

const OTP_HOLDER_SECRET_HEADER = 'X-OTP-Holder-Secret';
const holderSecretHeaders = ({ holder_secret }: OtpChallenge) =>
  holder_secret ? { [OTP_HOLDER_SECRET_HEADER]: holder_secret } : undefined;

// The number is left out: the token says whose message is awaited, and addresses end up in logs.
const fetchOTPStatus = (challenge: OtpChallenge) =>
  authRequest<OtpStatus>(
    `/v1/auth/otp/status?${new URLSearchParams({ token: challenge.token ?? '' })}`,
    undefined,
    holderSecretHeaders(challenge),
  );

export type MessageStatus = Exclude<OtpStatus['status'], 'pending'>;

const OTP_POLL_INTERVAL_MS = 3000;

/** Waits for the person's message, until the returned function is called or nothing more can come. */
export function pollOTPStatus(
  challenge: OtpChallenge,
  onStatus: (status: MessageStatus) => void,
): () => void {
  let timer: ReturnType<typeof setTimeout>;
  let stopped = false;
  const wait = () => {
    timer = setTimeout(ask, OTP_POLL_INTERVAL_MS);
  };
  async function ask() {
    // Without a connection the message may still arrive.
    const status = await fetchOTPStatus(challenge).then(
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

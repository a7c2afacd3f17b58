/** After that many wrong codes the server refuses the right one, too. */
export const CODE_MAX_WRONG_TRIES = 5;

/** Whether a refused code may be typed again, or is "dead" and a new one has to come. */
export function codeFailureKind(
  code: string,
  wrongTries: number,
  expiresAt: string | null | undefined,
  nowMs: number,
): 'dead' | 'retype' | 'other' {
  if (code === 'otp_expired' || code === 'otp_consumed') return 'dead';
  if (code !== 'invalid_otp') return 'other';
  const hasExpired = Date.parse(expiresAt ?? '') <= nowMs;
  return hasExpired || wrongTries >= CODE_MAX_WRONG_TRIES ? 'dead' : 'retype';
}

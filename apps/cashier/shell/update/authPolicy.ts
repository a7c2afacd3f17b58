/*
 * Asks the server for its policy and turns the answer into a complete AuthPolicy. A missing
 * address, a failed or slow request, an error status or unreadable JSON gives null.
 * fetchAuthPolicy puts the policy of an empty answer in the place of that null, for callers that
 * needn't tell the two apart.
 */
import { apiUrl } from '../../api/http/serverAddress';

/** What the server asks of every till, signed in or not. */
export interface AuthPolicy {
  otpRequiredSignup: boolean;
  otpRequiredPasswordReset: boolean;
  minCashierVersion: string;
  recommendedCashierVersion: string;
  /** Null when the server doesn't say. */
  passwordLogin: boolean | null;
  whatsappDown: boolean;
}

const TIME_LIMIT_MS = 8000;

const text = (value: unknown) => (typeof value === 'string' ? value.trim() : '');

/**
 * Wrong types count as missing: 'yes' for password_login gives null, and a version that is no
 * string gives ''.
 */
function policyOf(answer: Record<string, unknown>): AuthPolicy {
  const { password_login: passwordLogin } = answer;
  return {
    otpRequiredSignup: answer.otp_required_signup === true,
    otpRequiredPasswordReset: answer.otp_required_password_reset === true,
    minCashierVersion: text(answer.min_cashier_version),
    recommendedCashierVersion: text(answer.recommended_cashier_version),
    passwordLogin: typeof passwordLogin === 'boolean' ? passwordLogin : null,
    whatsappDown: answer.whatsapp_down === true,
  };
}

/** Past the client, which sends bearers and holds requests back while offline. */
export async function fetchAuthPolicyOrNull(): Promise<AuthPolicy | null> {
  const server = apiUrl();
  if (!server) return null;
  const limit = new AbortController();
  // Cleared only after the body is read, so the 8000 ms cover headers and body together.
  const timer = setTimeout(() => limit.abort(), TIME_LIMIT_MS);
  try {
    const answer = await fetch(`${server}/v1/auth/policy`, { signal: limit.signal });
    return answer.ok ? policyOf((await answer.json()) ?? {}) : null;
  } catch {
    return null;
  } finally {
    clearTimeout(timer);
  }
}

export const fetchAuthPolicy = async () => (await fetchAuthPolicyOrNull()) ?? policyOf({});

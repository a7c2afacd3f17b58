import type { RefusalCode } from '@meradin/wire/refusalCodes';

/** What a refusal may say beside its code; the till turns codes into texts and offers what the details allow. */
export interface RefusalDetails {
  message?: string;
  reason?: string;
  detail?: Record<string, unknown>;
  details?: Record<string, unknown>;
  fields?: string[];
  [more: string]: unknown;
}

/** An answer that says no. Thrown anywhere in a request, it undoes everything the request wrote. */
export class Refusal extends Error {
  override name = 'Refusal';
  constructor(
    readonly status: number,
    readonly code: RefusalCode,
    readonly details: RefusalDetails = {},
  ) {
    super(code);
  }
}

/**
 * 400 for a malformed request, 403 for a missing right, 404 for a missing record, 422 for what the business's
 * rules forbid. 409 only for the conflicts that the till knows by name: it takes them as "already done" or waits.
 */
export function refuse(status: number, code: RefusalCode, details?: RefusalDetails): never {
  throw new Refusal(status, code, details);
}

export const tooMany = (code: RefusalCode, seconds: number): never =>
  refuse(429, code, { retry_after_s: Math.max(1, Math.ceil(seconds)) });

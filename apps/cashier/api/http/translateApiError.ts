/*
 * Turns whatever was thrown into one sentence for the screen, going from the most exact source to
 * the vaguest: a ready text, the refusal's body, signs of a timeout or a lost connection, a code
 * inside the message, and last the caller's fallback. Refusals with a listed reason or with
 * amounts get their own wording; the others get their key from the code itself. All of this relies
 * on the text getter returning the key when it has no text, since that is how an unknown code is
 * recognised.
 */
import { formatIDR, formatNumber } from '@meradin/domain/money/formatIDR';
import { type ApiErrorBody, DisplayError } from './apiError';
import { apiErrorCode, codeInJson, errorMessage, gotNoAnswer, isApiErrorLike } from './errors';

/** Gives a text by its key, or the key itself when no language has one. */
export type GetText = (key: string, values?: Record<string, string | number>) => string;

/** Refusals whose text depends on a reason. */
const REASON_KEYS: Record<string, Record<string, string>> = {
  kursus_makeup_invalid: keysUnder('error.code.kursusMakeupInvalid', [
    'not_excused',
    'not_allowed',
    'item',
    'session',
    'window',
    'repeat',
  ]),
  forfeit_not_due: keysUnder('error.code.forfeitNotDue', [
    'not_due',
    'unavailable',
    'not_covered',
    'no_agreed_deposit',
    'non_money_tender',
    'payment_pending',
    'no_money',
    'handed_back_before',
    'full_price',
  ]),
  promotion_not_now: keysUnder('error.code.promotionNotNow', [
    'cap_total_exhausted',
    'cap_per_customer_exhausted',
  ]),
  titipan_edit_invalid: keysUnder('preorder.newDate.err', [
    'ready_at_invalid',
    'ready_at_too_far',
    'bags_invalid',
    'bags_below_collected',
  ]),
  rental_config_invalid: {
    same_unit: 'rental.errors.reason.sameUnit',
    move_other_category: 'rental.errors.reason.moveOtherCategory',
    move_other_kelas: 'rental.errors.reason.moveOtherKelas',
    not_conflicted: 'rental.errors.reason.notConflicted',
    engine_refused: 'rental.errors.reason.engineRefused',
    device_result_invalid: 'rental.errors.reason.deviceResultInvalid',
    nothing_to_adjust: 'rental.errors.reason.nothingToAdjust',
    package_kind: 'rental.errors.reason.packageKind',
    package_other_kelas: 'rental.errors.reason.packageOtherKelas',
    member_required: 'rental.errors.reason.memberRequired',
    duplicate_name: 'rental.cfg.error.reason.duplicate_name',
  },
};

/**
 * Has to stay a function declaration: the table above calls it while the module loads, which works
 * only because declarations are hoisted. "not_due" under "error.code.forfeitNotDue" gives
 * "error.code.forfeitNotDue.not_due", with the reason's underscores kept.
 */
function keysUnder(prefix: string, reasons: string[]): Record<string, string> {
  return Object.fromEntries(reasons.map((reason) => [reason, `${prefix}.${reason}`]));
}

/** The text for the person at the screen, whatever went wrong. */
export function translateApiError(error: unknown, t: GetText, fallbackKey = 'error.generic'): string {
  if (error instanceof DisplayError) return error.message;
  if (isApiErrorLike(error)) {
    const { code, permission } = error as { code?: unknown; permission?: unknown };
    if (code === 'camera_permission_denied' && permission === 'storage') {
      return t('error.code.storagePermissionDenied');
    }
    // A body without a known code doesn't end the search: the message below may still tell more.
    const text = refusalText(error.body ?? {}, t);
    if (text) return text;
  }
  const message = errorMessage(error);
  // Comes before the connection check, because a request that timed out can also be marked as
  // unanswered and would then read as a lost connection.
  if (message.includes('timed out')) return t('error.code.timeout');
  const isOut = /debug offline mode forced|offline_fast_fail|^network$/.test(message);
  if (isOut || gotNoAnswer(error)) return t('error.code.network');
  return knownErrorCopy(message, t) ?? t(fallbackKey);
}

function refusalText(body: ApiErrorBody, t: GetText): string | null {
  const code = apiErrorCode({ body });
  if (!code) return null;
  // The reason may stand at the top of the body or in its details; the top one wins.
  const reason = body.reason ?? body.details?.reason;
  const reasonKey = typeof reason === 'string' ? REASON_KEYS[code]?.[reason] : undefined;
  // The name in use is read from "detail", not from "details" as above. Without it the "_plain"
  // text is taken, which needs no name.
  if (reason === 'duplicate_name' && reasonKey) {
    const name = body.detail?.code;
    return typeof name === 'string' && name ? t(reasonKey, { code: name }) : t(`${reasonKey}_plain`);
  }
  if (reasonKey) return t(reasonKey);
  if (code === 'titipan_settings_invalid' && body.fields?.includes('default_lead_days')) {
    return t('preorder.settings.lead.invalid');
  }
  if (code === 'debt_ceiling_exceeded') return debtCeilingText(body, t);
  // Tests for a number rather than for truth, so that a balance of 0 is still shown.
  if (code === 'stored_value_insufficient' && numberOf(body.balance) !== null)
    return t('error.code.storedValueInsufficient.detail', { balance: formatIDR(numberOf(body.balance)!) });
  // A missing amount becomes NaN, which is not above 0, and so leads to the general text further
  // down.
  if (code === 'stored_value_void_not_allowed' && Number(body.spent) > 0)
    return t('error.code.storedValueVoidNotAllowed.spent', { spent: formatIDR(Number(body.spent)) });
  if (code.startsWith('member_')) return memberHoldsValueText(code, body, t) ?? codeText(code, t);
  return codeText(code, t, valuesOf(body));
}

/** A code is known when the dictionaries have a text for it: "shift_not_open" is "error.code.shiftNotOpen". */
function codeText(code: string, t: GetText, values?: Record<string, string>): string | null {
  // "booking" alone is a rental's.
  const name = code.replace(/^booking_/, 'service_booking_');
  // Digits after an underscore are joined as well. "booking_not_open" would become
  // "error.code.serviceBookingNotOpen".
  const key = `error.code.${name.replace(/_([a-z0-9])/g, (_, first: string) => first.toUpperCase())}`;
  const text = t(key, values);
  return text === key ? null : text;
}

/** The text of a code that stands somewhere in an error's text, as queued entries keep it. */
export function knownErrorCopy(text: string, t: GetText): string | null {
  const quoted = codeInJson(text);
  // The request's path is no message, and may hold any word.
  const found = text.replace(/^api \S+: /, '').matchAll(/\[([a-z0-9_]+)\]$|[a-z0-9]+(?:_[a-z0-9]+)+/g);
  // The group is filled only by the bracketed form; for a bare word the whole match stands in for
  // it.
  const words = [...found].map(([word, inBrackets = word]) => inBrackets);
  // A code quoted in JSON is tried first, then the longest words, so that a longer code wins over
  // a shorter one in the same text.
  const codes = [...(quoted ? [quoted] : []), ...words.sort((a, b) => b.length - a.length)];
  // Not every word with an underscore is a code, so the search goes on until one has a text.
  for (const code of codes) {
    const known = codeText(code, t);
    if (known) return known;
  }
  // Matters to those who call this directly with a stored text: translateApiError has dealt with
  // timeouts before it gets here.
  return text.includes('timed out') ? t('error.code.timeout') : null;
}

/** Why the server refused a change of a rental; null when it gave no reason that has a text. */
export function rentalReasonText(error: unknown, t: GetText): string | null {
  const body = isApiErrorLike(error) ? error.body : undefined;
  // Only a listed reason at the top of the body counts. Without this check refusalText could
  // answer with the general text of the code, and the caller would take that for a reason.
  const isKnown =
    body?.error === 'rental_config_invalid' && REASON_KEYS.rental_config_invalid?.[body.reason ?? ''];
  return isKnown ? refusalText(body, t) : null;
}

export const saldoVoidReasonKey = (reason: string) => `saldo.voidReason.${reason}`;

/**
 * Units win over details. Of the details only texts are passed on; numbers and nested values are
 * dropped.
 */
function valuesOf({ units, details }: ApiErrorBody): Record<string, string> | undefined {
  if (Array.isArray(units)) return { units: units.join(', ') };
  const texts = Object.entries(details ?? {}).filter(
    (entry): entry is [string, string] => typeof entry[1] === 'string',
  );
  return texts.length > 0 ? Object.fromEntries(texts) : undefined;
}

const numberOf = (value: unknown): number | null => (typeof value === 'number' ? value : null);

function debtCeilingText(body: ApiErrorBody, t: GetText): string | null {
  const limit = numberOf(body.ceiling_minor);
  const owed = numberOf(body.open_sum_minor);
  const requested = numberOf(body.request_minor);
  // One missing amount is enough for the general text, so no sentence shows a gap.
  if (limit === null || owed === null || requested === null) return codeText('debt_ceiling_exceeded', t);
  // With a limit of 100,000 and 120,000 owed, the remainder would be -20,000; it is shown as 0.
  return t('error.code.debtCeilingExceeded.detail', {
    remaining: formatIDR(Math.max(0, limit - owed)),
    owed: formatIDR(owed),
    requested: formatIDR(requested),
    limit: formatIDR(limit),
  });
}

const PREPAID_KINDS: unknown[] = ['paket', 'kuota', 'membership', 'spp'];

/** A member can't be archived while the shop still owes them something, or they the shop. */
function memberHoldsValueText(code: string, body: ApiErrorBody, t: GetText): string | null {
  const amount = numberOf(body.amount_minor);
  // The other member codes all get an amount, with a dash when the server sent none.
  if (code !== 'member_has_prepaid')
    return codeText(code, t, { amount: amount === null ? '—' : formatIDR(amount) });
  // The kind becomes part of the key. An unknown one gives null, and refusalText falls back to the
  // code's general text.
  if (!PREPAID_KINDS.includes(body.prepaid_kind)) return null;
  const count = (value: unknown) => formatNumber(numberOf(value) ?? 0);
  // Each kind gets the same set of values, and counts that were not sent read as 0. An amount of 0
  // or none leaves the value part empty.
  return t(`error.code.memberHasPrepaid.${body.prepaid_kind}`, {
    sessions: count(body.paket_sessions_left),
    minutes: count(body.kuota_minutes_left),
    days: count(body.membership_days_left),
    months: count(body.spp_months_ahead),
    value: amount ? t('error.code.memberHasPrepaid.value', { amount: formatIDR(amount) }) : '',
  });
}

import { apiErrorCode, isApiErrorLike } from '../api/http/errors';
import { translateApiError } from '../api/http/translateApiError';
import type { Translate } from '../i18n/translate';

/** Codes that other subjects have as well, and mean otherwise. */
const OWN_KEYS: Partial<Record<string, string>> = {
  module_off: 'error.code.serviceBookingModuleOff',
  staff_not_working: 'error.code.serviceBookingStaffNotWorking',
};

/** What a refusal says, with the field that it is about. */
export function translateBookingError(error: unknown, t: Translate): string {
  const code = apiErrorCode(error) ?? '';
  const fields = isApiErrorLike(error) && Array.isArray(error.body?.fields) ? error.body.fields : [];
  if (code === 'booking_invalid') {
    if (fields.some((field) => /^lines\[\d+\]\.modifier_ids$/.test(field)))
      return t('error.code.serviceBookingAddOnInvalid');
    if (fields.includes('contact_phone')) return t('error.code.serviceBookingPhoneInvalid');
  }
  const own = OWN_KEYS[code];
  return own ? t(own) : translateApiError(error, t);
}

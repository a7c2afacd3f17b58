import { apiErrorCode } from '../api/http/errors';
import { translateApiError } from '../api/http/translateApiError';
import { StaffCreateError } from '../api/team/createStaff';
import type { Translate } from '../i18n/translate';

const STAFF_ERRORS: Partial<Record<string, string>> = {
  phone_already_exists: 'phoneTaken',
  email_already_exists: 'emailTaken',
  no_outlet: 'noOutlet',
  pin_invalid_length: 'pinFormat',
  pin_must_be_digits: 'pinFormat',
};

/** Why a change of the team didn't work, for whoever tried it. */
export function teamError(error: unknown, t: Translate, fallbackKey = 'team.failed'): string {
  const cause = error instanceof StaffCreateError ? error.cause : error;
  const known = STAFF_ERRORS[apiErrorCode(cause) ?? ''];
  return known ? t(`createStaff.error.${known}`) : translateApiError(cause, t, fallbackKey);
}

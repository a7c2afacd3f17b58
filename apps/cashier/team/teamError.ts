import { StaffCreateError } from '../api/createStaff';
import { translateApiError } from '../api/http/translateApiError';
import type { Translate } from '../i18n/translate';

const CREATE_ERRORS: Partial<Record<string, string>> = {
  phone_already_exists: 'phoneTaken',
  email_already_exists: 'emailTaken',
  no_outlet: 'noOutlet',
  pin_invalid_length: 'pinFormat',
  pin_must_be_digits: 'pinFormat',
};

/** Why a change of the team didn't work, for whoever tried it. */
export function teamError(error: unknown, t: Translate, fallbackKey = 'team.failed'): string {
  const known = error instanceof StaffCreateError ? CREATE_ERRORS[error.code] : undefined;
  if (known) return t(`createStaff.error.${known}`);
  return translateApiError(error instanceof StaffCreateError ? error.cause : error, t, fallbackKey);
}

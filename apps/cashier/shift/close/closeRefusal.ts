import { apiErrorCode } from '../../api/http/errors';
import { translateApiError } from '../../api/http/translateApiError';
import type { Translate } from '../../i18n/translate';

/** Why a shift is still open. */
export const closeRefusalMessage = (error: unknown, t: Translate, fallbackKey: string): string =>
  apiErrorCode(error) === 'amount_implausible'
    ? t('closeShift.countTooLarge')
    : translateApiError(error, t, fallbackKey);

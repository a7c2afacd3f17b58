/*
 * Turns what a failed commit threw into a text and, where one screen can mend it, that screen's
 * number. The specific cases come first, and the general translation takes whatever is left.
 */
import { apiErrorCode } from '../../api/http/errors';
import { translateApiError } from '../../api/http/translateApiError';
import type { Translate } from '../../i18n/translate';
import { SetupNotSaved } from './setupStore';
import { paidPriceRefusal } from './wizardModel';

export interface CommitFailure {
  text: string;
  /** Where it can be put right. */
  screen: number | null;
}

export function commitFailure(error: unknown, t: Translate): CommitFailure {
  if (error instanceof SetupNotSaved) return { text: t('rental.setup.saveFailed'), screen: null };
  const refusal = paidPriceRefusal(error);
  if (refusal) return { text: t('rental.setup.paidFellBack', { ...refusal }), screen: null };
  const code = apiErrorCode(error);
  // The name comes from the error body. If it is missing, a code_conflict gets the general text
  // and no screen.
  const taken = (error as { body?: { detail?: { code?: string } } }).body?.detail?.code;
  if (code === 'code_conflict' && taken) {
    return { text: t('rental.setup.nameTaken', { name: taken }), screen: 1 };
  }
  return { text: translateApiError(error, t), screen: code === 'rental_price_gap' ? 2 : null };
}

import { apiErrorCode, isApiErrorLike } from '../../api/http/errors';
import { translateApiError } from '../../api/http/translateApiError';
import type { Translate } from '../../i18n/translate';
import { clockOfMinute } from '../../kit/format/clock';

const REASONS: readonly string[] = [
  'unknown_reference',
  'value_out_of_range',
  'enum_invalid',
  'required',
  'name_required',
  'name_too_long',
  'negative_price',
  'hours_incomplete',
  'window_overlap',
  'price_gap',
  'price_rules',
  'pajak_hiburan_missing',
  'not_fnb_outlet',
  'duplicate_name',
];

interface Refused {
  reason?: unknown;
  detail?: { code?: unknown; weekday?: unknown; minute?: unknown };
}

/** Why the settings were not saved, with the name, day and time that the server blames. */
export function saveFailureText(error: unknown, t: Translate, locale: string): string {
  const code = apiErrorCode(error);
  const { reason, detail = {} } = ((isApiErrorLike(error) && error.body) || {}) as Refused;
  const name = typeof detail.code === 'string' ? detail.code : '';
  if (code === 'code_conflict' && name) return t('rental.setup.nameTaken', { name });
  if (code !== 'rental_config_invalid' && code !== 'rental_price_gap') return translateApiError(error, t);
  const weekday = Number(detail.weekday);
  const known = typeof reason === 'string' && REASONS.includes(reason) ? reason : 'generic';
  return t(`rental.cfg.error.reason.${known}`, {
    code: name,
    day: weekday >= 1 && weekday <= 7 ? t(`rental.cfg.day.${weekday}`) : '',
    time: typeof detail.minute === 'number' ? clockOfMinute(detail.minute, locale) : '',
  });
}

import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { Translate } from '../i18n/translate';
import type { OutletMethods } from './methodGroups';

/** The outlet's own name for a method, else the one that everybody uses. */
export function pickMethodLabel(
  method: string,
  { configs, catalog }: Pick<OutletMethods, 'configs' | 'catalog'>,
  locale: string,
  t: Translate,
): string {
  const named = configs.find((config) => config.method === method)?.label_localized;
  const known = catalog.find((entry) => entry.method === method)?.name_localized;
  const key = `paymentMethod.${method}`;
  const text = t(key);
  return (
    pickLocalized(named, locale, '') || pickLocalized(known, locale, '') || (text === key ? method : text)
  );
}

/** In a list of them: the sticker stands beside the code that a till makes for each payment, and is named as there. */
export function listedMethodLabel(
  method: string,
  { configs, catalog }: Pick<OutletMethods, 'configs' | 'catalog'>,
  locale: string,
  t: Translate,
): string {
  const named = pickMethodLabel(method, { configs, catalog }, locale, t);
  const usualName = pickMethodLabel(method, { configs: [], catalog }, locale, t);
  return method === 'qris' && named === usualName ? t('paysheet.sticker') : named;
}

/*
 * Words the answer of whatIsShort: the plain "empty" first, as it has no name, then sold out, then
 * the number missing.
 */
import type { whatIsShort } from '@meradin/domain/catalog/whatIsShort';
import type { Translate } from '../i18n/translate';

/** Why nobody can take a package: "Roti kurang 1". */
export function shortText(t: Translate, short: NonNullable<ReturnType<typeof whatIsShort>>): string {
  if (short === 'empty') return t('bundles.empty');
  const { name, missing: n, isOut } = short;
  return isOut ? t('bundles.outTpl', { name }) : t('bundles.shortTpl', { name, n });
}

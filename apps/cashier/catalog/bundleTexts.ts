import type { Translate } from '../i18n/translate';
import type { whatIsShort } from './bundleChoices';

/** Why nobody can take a package: "Roti kurang 1". */
export const shortText = (t: Translate, short: NonNullable<ReturnType<typeof whatIsShort>>): string =>
  short === 'empty' ? t('bundles.empty') : t('bundles.shortTpl', { name: short.name, n: short.missing });

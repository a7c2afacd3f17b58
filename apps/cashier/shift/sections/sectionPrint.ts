import type { AppLang } from '../../i18n/lang';
import type { Translate } from '../../i18n/translate';

/** What a block of a shift's report is printed with. */
export interface SectionPrint {
  t: Translate;
  lang: AppLang;
  /** The printed name of a payment method. */
  labelOf: (method: string) => string;
}

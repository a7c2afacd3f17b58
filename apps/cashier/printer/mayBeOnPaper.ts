import { translate } from '../i18n/translate';
import { printerErrorCause } from './printerErrors';

/** Part of the slip, or all of it as soon as somebody puts in paper. */
export const mayBeOnPaper = (reason: string): boolean =>
  printerErrorCause(reason) === 'partial_print' || reason === translate('printer.error.noPaper', 'ID');

/*
 * Builds one translated line from the last ticket that the print loop put in its shared status,
 * with the time in the reader's locale.
 */
import { useLocale, useT } from '../../i18n/I18nProvider';
import { clockAt } from '../../kit/format/clock';
import { useStore } from '../../platform/createStore';
import { printStatus } from './printLoop';

/** Which ticket came out here last, and when. */
export function useLastPrintedLine(): string {
  const t = useT();
  const locale = useLocale();
  // Table 12 is named by its code; without a table the order number stands in.
  const { lastPrinted } = useStore(printStatus);
  if (!lastPrinted) return t('kitchenMode.print.noneYet');
  const { tableCode, orderNumber, at } = lastPrinted;
  return t('kitchenMode.print.lastTpl', {
    number: tableCode ? t('kitchenMode.card.table', { code: tableCode }) : orderNumber,
    time: clockAt(new Date(at), locale),
  });
}

/*
 * Turns the end date of the halal certificate in the receipt settings into a status and a
 * translated text.
 */
import { halalCertStatus } from '../../api/payment/receiptConfig';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { useReceiptConfig } from '../../payment/useReceiptConfig';
import { shortDay, useOutletToday } from '../../stock/outletDay';

/** That the business's halal certificate ends within a month, or has ended. */
export function useHalalWarning(): { status: 'expiring_soon' | 'expired'; text: string } | null {
  const t = useT();
  const locale = useLocale();
  const today = useOutletToday();
  const { halalCertBody, halalCertUntil } = useReceiptConfig();
  const status = halalCertStatus(halalCertUntil);
  // Without a certifying body there is no warning, whatever the date says. The remaining status is
  // part of the text's key, as in `halalSheet.expiredTpl`.
  if (halalCertBody === null || (status !== 'expiring_soon' && status !== 'expired')) return null;
  return { status, text: t(`halalSheet.${status}Tpl`, { day: shortDay(halalCertUntil, today, locale) }) };
}

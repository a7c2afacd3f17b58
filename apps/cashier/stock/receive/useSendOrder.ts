/*
 * Writes a purchase order out as plain text and opens a WhatsApp share link with it. The text
 * depends on nothing but its arguments; the hook gathers language, outlet name and day for it.
 */
import { waShareLink } from '@meradin/domain/contact/waMeLink';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { lineFactor, poLineEntryPrice } from '@meradin/domain/stock/purchaseOrders';
import type { PurchaseOrder } from '@meradin/wire/stock/purchasing';
import { Linking } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { fmtQty } from '../../kit/format/quantity';
import { useOutletName } from '../../shell/outletLabel';
import { shortDay, useOutletToday } from '../outletDay';
import { stockText } from '../stockTexts';

/** What the supplier reads: each kind of goods on a line of its own. */
export function orderText(
  t: Translate,
  order: PurchaseOrder,
  about: { outlet: string; day: string },
): string {
  const lines = order.lines.map((line) => {
    // The quantity is kept in the smallest unit: 24 ordered with factor 12 and the label "karton"
    // reads "2 karton". Without a label, or with factor 1, the 24 itself is written.
    const factor = lineFactor(line);
    const price = poLineEntryPrice(line);
    const name = [line.item_name, line.variant_name?.trim()].filter(Boolean).join(' · ');
    // Pieces go on without a unit name.
    const unit = line.unit === 'pcs' ? undefined : line.unit;
    const quantity =
      factor > 1 && line.alt_unit_label
        ? `${fmtQty(Number(line.quantity_ordered) / factor)} ${line.alt_unit_label}`
        : stockText(t, Number(line.quantity_ordered), unit);
    // A price that is missing or zero leaves out the "@" part.
    return `- ${name}: ${quantity}${price ? ` @ ${formatIDR(price)}` : ''}`;
  });
  return [
    t('order.textTpl', { outlet: about.outlet, order: order.po_number }),
    ...lines,
    ...(about.day ? [t('order.textDayTpl', { day: about.day })] : []),
  ].join('\n');
}

/** Opens the chat with the order typed already; whoever sends it picks the supplier there. */
export function useSendOrder(): (order: PurchaseOrder) => Promise<void> {
  const t = useT();
  const locale = useLocale();
  const today = useOutletToday();
  const outlet = useOutletName();
  return async (order) => {
    // Without an expected date this is empty, and orderText then drops the line about the day.
    const day = order.expected_at ? shortDay(order.expected_at, today, locale) : '';
    await Linking.openURL(waShareLink(orderText(t, order, { outlet, day })));
  };
}

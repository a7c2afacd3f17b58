import type { Tender } from '@meradin/wire/bills/bills';
import { dateNow } from '../../api/http/serverClock';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import type { Translate } from '../../i18n/translate';
import type { ReceiptSnapshot } from '../../payment/receiptSnapshot';
import { receiptTenders } from '../../payment/tenders';
import { getStaffSession } from '../../session/staffSession';
import { printedBusinessName } from '../../shell/printedBusinessName';
import type { Goods } from '../board/goods';
import { nameOfLine, saidNumber } from '../board/goodsWords';

/** The receipt of goods that are handed over, with what was paid ahead for them. */
export function receiptOfGoods(
  goods: Goods,
  tenders: readonly Tender[],
  { t, locale }: { t: Translate; locale: string },
): ReceiptSnapshot {
  const outlet = getTillOutlet();
  const { bill, paid_minor } = goods;
  const discount = bill.discount_total;
  return {
    tenantName: printedBusinessName(outlet?.name ?? ''),
    outletName: outlet?.name,
    outletAddress: outlet?.address_line1,
    outletPhone: outlet?.phone,
    receiptNumber: saidNumber(goods),
    cashierName: getStaffSession()?.staffName ?? '',
    closedAt: dateNow(),
    fulfillment: 'pickup',
    orderCustomerName: goods.customer_name,
    lines: goods.lines.map((line) => ({
      name: nameOfLine(line, locale),
      ...(typeof line.name !== 'string' && { nameLocalized: line.name }),
      ...(line.measured_grams
        ? { qty: line.measured_grams / 1000, qtyUnitLabel: 'kg' }
        : { qty: Number(line.quantity) || 1 }),
      lineTotal: line.price_minor ?? line.line_subtotal,
    })),
    subtotal: bill.subtotal,
    discount,
    taxLines: bill.tax_total > 0 ? [{ label: t('titipanHandover.taxes'), amount: bill.tax_total }] : [],
    serviceCharge: bill.service_charge_total,
    roundingAdjustment: bill.rounding_adjustment,
    total: goods.grand_total_minor,
    ...receiptTenders(tenders, paid_minor),
  };
}

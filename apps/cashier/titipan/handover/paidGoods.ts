import { addAmounts } from '@meradin/domain/money/amounts';
import type { Tender } from '@meradin/wire/bills/bills';
import { dateNow } from '../../api/http/serverClock';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import type { Translate } from '../../i18n/translate';
import type { ReceiptSnapshot } from '../../payment/receiptSnapshot';
import { receiptTenders } from '../../payment/tenders';
import { getStaffSession } from '../../session/staffSession';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { alikeTogether } from '../board/alikeTogether';
import type { Goods } from '../board/goods';
import { nameOfLine, saidNumber } from '../board/goodsWords';
import { sumsBetween } from '../board/sumsBetween';

/** The receipt of goods that are handed over, with what was paid ahead for them. */
export function receiptOfGoods(
  goods: Goods,
  tenders: readonly Tender[],
  { t, locale }: { t: Translate; locale: string },
): ReceiptSnapshot {
  const outlet = getTillOutlet();
  const { bill, paid_minor } = goods;
  // Prices may hold their tax already: only what comes on top of them is added below.
  const { off: discount, service, tax: onTop, rounding } = sumsBetween(goods);
  const lines = alikeTogether(goods.lines).map((line) => ({
    name: nameOfLine(line, locale),
    ...(typeof line.name !== 'string' && { nameLocalized: line.name }),
    ...(line.measured_grams
      ? { qty: line.measured_grams / 1000, qtyUnitLabel: 'kg' }
      : { qty: Number(line.quantity) || 1 }),
    lineTotal: line.price_minor ?? line.line_subtotal,
  }));
  const subtotal = addAmounts(lines.map(({ lineTotal }) => lineTotal));
  const label = t('titipanHandover.taxes');
  const taxes = [
    { label, amount: onTop },
    { label, amount: bill.tax_total - onTop, isWithin: true },
  ];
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
    lines,
    subtotal,
    discount,
    taxLines: taxes.filter(({ amount }) => amount > 0),
    serviceCharge: service,
    roundingAdjustment: rounding,
    total: goods.grand_total_minor,
    ...receiptTenders(tenders, paid_minor),
  };
}

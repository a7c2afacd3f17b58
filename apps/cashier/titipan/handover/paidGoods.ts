/*
 * Turns handed-over goods into the snapshot a receipt is printed from. Lines are merged and priced
 * by `goodsLines` first, and the subtotal is added up from those same lines, so the two agree on
 * paper. Discount, service, rounding and the tax on top come from `sumsBetween`, while the grand
 * total is taken from the goods as it stands. Outlet, staff session and settings are read at the
 * moment of the call, not passed in.
 */
import { receiptWork } from '@meradin/domain/bill/receiptRows';
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { Tender } from '@meradin/wire/bills/bills';
import type { ApiReceiptLine } from '@meradin/wire/payment/receipts';
import { dateNow } from '../../api/http/serverClock';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { peekTitipanSettings } from '../../api/titipan/titipanSettings';
import type { Translate } from '../../i18n/translate';
import type { ReceiptSnapshot } from '../../payment/receiptSnapshot';
import { receiptTenders } from '../../payment/tenders';
import { getStaffSession } from '../../session/staffSession';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { alikeTogether } from '../board/alikeTogether';
import type { Goods } from '../board/goods';
import { nameOfLine, saidNumber } from '../board/goodsWords';
import { sumsBetween } from '../board/sumsBetween';

/**
 * Alike lines are put together before any is mapped, so one printed row may stand for several of
 * the order. A name that is not a plain string is passed on whole as `name_localized`, beside the
 * one picked for `locale`.
 */
export const goodsLines = (lines: Goods['lines'], locale: string): ApiReceiptLine[] =>
  alikeTogether(lines).map((line) => {
    // A price of 0 counts as a price: `??` goes on to the subtotal only when there is none.
    const line_total = line.price_minor ?? line.line_subtotal;
    return {
      name: nameOfLine(line, locale),
      ...(typeof line.name !== 'string' && { name_localized: line.name }),
      quantity: line.quantity,
      ...receiptWork(line, line_total),
      line_total,
      modifiers: (line.options ?? []).map((names) => pickLocalized(names, locale, '')),
      note: line.note,
    };
  });

/** The receipt of goods that are handed over, with what was paid ahead for them. */
export function receiptOfGoods(
  goods: Goods,
  tenders: readonly Tender[],
  { t, locale, member }: { t: Translate; locale: string; member?: { name: string } | null },
): ReceiptSnapshot {
  const outlet = getTillOutlet();
  const { bill, paid_minor } = goods;
  const { ref_field, ref_field_label } = peekTitipanSettings(goods.outlet_id) ?? {};
  // Prices may hold their tax already: only what comes on top of them is added below.
  const { off: discount, service, tax: onTop, rounding } = sumsBetween(goods);
  const lines = goodsLines(goods.lines, locale);
  const subtotal = addAmounts(lines.map(({ line_total }) => line_total));
  // Nearly all goods and services hold one tax, and its name is what customers look for.
  const { ppn_bp, pb1_bp } = goods;
  // With neither tax set, the first test wins and the label is PPN; only goods that hold both get
  // the general word.
  const label = pb1_bp === 0 ? 'PPN' : ppn_bp === 0 ? 'PB1' : t('titipanHandover.taxes');
  // With a `tax_total` of 5,000 of which 2,000 comes on top, the second row says 3,000 is within
  // the prices. A row of 0 is filtered out below.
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
    debtorName: member?.name === goods.customer_name ? undefined : member?.name,
    goods: {
      nota_number: goods.nota_number,
      ref_label: goods.ref_label ?? undefined,
      item_desc: goods.item_desc ?? undefined,
      ref_field,
      ref_field_label,
    },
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

/*
 * Prints the slip that a customer gets when a package is refunded. printRefundSlip collects the
 * language, names and time of this till, renderRefundSlip turns them into printer bytes, and the
 * result goes to the print queue. The sessions and their value are read from the lot, while fee,
 * tax and the amount paid back come from the refund itself. The lot must therefore be passed as it
 * was before the refund emptied it.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { formatNumber } from '@meradin/domain/money/formatIDR';
import type { LotRefund, PaketLot } from '@meradin/wire/packs/packages';
import { getPairing } from '../api/device/pairing';
import { outletUtcOffsetMin } from '../api/outlet/outlets';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { getCatalog } from '../catalog/useCatalog';
import { type AppLang, langToLocale } from '../i18n/lang';
import { translate } from '../i18n/translate';
import { printsByItself } from '../payment/afterPayment';
import { concat, cutPaper, init, lineFeed, rowLine, separatorLine, text } from '../printer/escpos';
import { loadPrintLang } from '../printer/printLang';
import { enqueuePrint } from '../printer/queue';
import { slipTime } from '../printer/slips/slipTime';
import { getStaffSession } from '../session/staffSession';
import { printedBusinessName } from '../shell/printedBusinessName';
import { slipHeading } from '../shift/sections/slipParts';
import { refundPreview, sessionsLeft } from './lotRules';

/**
 * All of it is ready to print: the time is already formatted, and the names are plain strings that
 * may be empty.
 */
interface Place {
  lang: AppLang;
  tenantName: string;
  outletName: string;
  at: string;
  cashierName: string;
}

/** What was left of a package, and how much of its price the customer got for it. */
export function renderRefundSlip(lot: PaketLot, given: LotRefund, place: Place): Uint8Array {
  // Bound to the language of the slip, which is loaded on its own for printing.
  const t = (key: string, params?: Record<string, string | number>) => translate(key, place.lang, params);
  const { valueLeft, feePct } = refundPreview(lot);
  const { fee_minor: fee, tax_refunded_minor: tax } = given;
  const items = getCatalog().knownItemsById;
  // Contents that are used up get no row.
  const left = lot.contents.filter(({ sessions_left }) => sessions_left > 0);
  // A fee or tax of 0 becomes an empty string, which disappears in the join and leaves no blank
  // row. The fee is printed as a negative number because it is taken off the value.
  return concat(
    init(),
    slipHeading({ ...place, title: t('paketSesi.slip.refund') }),
    text(
      [
        separatorLine(),
        rowLine(lot.customer_name, place.at),
        rowLine(lot.package_name, place.cashierName),
        ...left.map(({ content_item_id: id, sessions_left }) =>
          rowLine(pickName(items.get(id) ?? {}, langToLocale(place.lang)), String(sessions_left)),
        ),
        separatorLine(),
        rowLine(t('paketSesi.sheet.valueLeft', { n: sessionsLeft(lot) }), formatNumber(valueLeft)),
        fee > 0 ? rowLine(t('paketSesi.sheet.fee', { pct: feePct }), formatNumber(-fee)) : '',
        tax > 0 ? rowLine(t('paketSesi.sheet.tax'), formatNumber(tax)) : '',
        rowLine(t('paketSesi.sheet.back'), formatNumber(given.amount)),
        separatorLine(),
      ].join(''),
    ),
    lineFeed(3),
    cutPaper(),
  );
}

/** For the customer to keep. The money is back, whatever becomes of the paper. */
export async function printRefundSlip(lot: PaketLot, given: LotRefund): Promise<void> {
  // Comes first, so a till that doesn't print by itself loads nothing and queues nothing.
  if (!printsByItself()) return;
  const lang = await loadPrintLang();
  const outletName = getTillOutlet()?.name ?? '';
  const offsetMin = outletUtcOffsetMin(getPairing()?.outletId ?? '');
  // Carries the time of the refund and not of the printing, so a slip that is made later still
  // shows the same moment.
  const place = {
    lang,
    outletName,
    tenantName: printedBusinessName(outletName),
    at: slipTime(new Date(given.created_at), lang, offsetMin),
    cashierName: getStaffSession()?.staffName ?? '',
  };
  // The key is built from the refund's id, so the same refund has the same key each time it is
  // queued.
  enqueuePrint({
    kind: 'receipt',
    label: `${translate('paketSesi.slip.refund', lang)} ${lot.customer_name}`,
    payload: renderRefundSlip(lot, given, place),
    orderKey: `paket-refund:${given.refund_id}`,
  });
}

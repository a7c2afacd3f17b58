/*
 * Queues the papers for preorders that end: the slip of a cancelled order and the slip for goods
 * that are handed over. Both exported printers describe only their own title, facts and sums, and
 * the shared print function adds time, cashier and goods in the paper's language, renders all of
 * it and puts it in the queue. The sums of both begin with handoverSums, which leads from listed
 * prices to what was paid.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { outletClock } from '@meradin/domain/schedule/businessDay';
import { localDate } from '@meradin/domain/schedule/localDate';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import { clockNow } from '../../api/http/serverClock';
import { getCachedReceiptConfig } from '../../api/payment/receiptConfig';
import { getActiveTenant } from '../../api/storage/activeTenant';
import { langToLocale } from '../../i18n/lang';
import { type TextParams, translate } from '../../i18n/translate';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtWall } from '../../kit/format/clock';
import { DEFAULT_STATION } from '../../printer/printerDevice';
import type { PrintJobKind } from '../../printer/printJob';
import { loadPrintLang } from '../../printer/printLang';
import { enqueuePrint } from '../../printer/queue';
import { getStaffSession } from '../../session/staffSession';
import { rowsBetween } from '../../titipan/board/sumsBetween';
import { titipanSlip } from '../../titipan/papers/titipanSlip';
import type { Preorder } from '../board/preorder';
import { stayingText } from '../pickup/receiptOfPickup';
import { type EndingPaper, renderEnding } from './renderEnding';

type Said = (key: string, params?: TextParams) => string;

/** In the language of the paper. */
async function print(
  kind: Extract<PrintJobKind, 'preorder_cancel' | 'preorder_handover'>,
  rows: readonly TitipanRow[],
  outlet: Outlet,
  paperOf: (t: Said, locale: string) => Omit<EndingPaper, 'slips'>,
): Promise<void> {
  // Awaited before anything is worded, because paperOf gets its translations from here. The
  // language of the screen plays no part.
  const lang = await loadPrintLang();
  const t: Said = (key, params) => translate(key, lang, params);
  // One moment for both the day and the time, so that they can't fall on two sides of midnight.
  // The offset is the outlet's and not the device's.
  const [at, offset] = [clockNow(), outletClock(outlet).utcOffsetMin];
  const locale = langToLocale(lang);
  const when = `${dayLabel(localDate(at, offset), locale)}, ${fmtWall(at, offset, locale)}`;
  const paper = paperOf(t, locale);
  const slips = rows.map((row) => titipanSlip(row, { outlet, settings: null, lang }));
  const cashier = getStaffSession()?.staffName;
  // Time and cashier stand above the facts of the paper itself. Without a staff session the
  // cashier's line is left out.
  const facts = [
    [t('preorderSlip.time'), when] as const,
    ...(cashier ? [[t('preorderSlip.cashier'), cashier] as const] : []),
    ...paper.facts,
  ];
  // The order of the spread matters: paper has facts of its own, and the longer list, which
  // already ends with them, must replace them.
  const payload = renderEnding({ ...paper, slips, facts });
  const notas = rows.map(({ nota_number }) => nota_number).join(', ');
  // Several orders share one job: the label names all their numbers, the key takes the kind and
  // the id of the first.
  enqueuePrint({
    kind,
    label: `${t(`printerSettings.kind.${kind}`)} ${notas}`,
    payload,
    orderKey: `${kind}:${rows[0]?.order_id}`,
    station: DEFAULT_STATION,
    tenantId: getActiveTenant() ?? undefined,
  });
}

/**
 * The amounts are printed as given and not worked out here, so fee and back must fit what the row
 * says was paid. With 67.500 paid and a fee of 25.000, back has to be 42.500 for the paper to add
 * up.
 */
export interface CancelSlip {
  /**
   * A code that ends a translation key; it is printed only when why is empty.
   */
  reason: string;
  /** In a person's own words. */
  why: string;
  /**
   * Undefined leaves the line out; otherwise the name is printed with (PIN) behind it.
   */
  approver: string | undefined;
  /**
   * Given as a positive amount and printed with a minus. At 0 it has no line.
   */
  fee: number;
  back: number;
  /**
   * Ends a translation key too, and is read only when back is above 0. The same condition decides
   * whether there is a line to sign.
   */
  way: string;
}

/** The customer signs for the money that went back. */
export const printCancelSlip = (
  row: TitipanRow,
  outlet: Outlet,
  { reason, why, approver, fee, back, way }: CancelSlip,
): Promise<void> =>
  print('preorder_cancel', [row], outlet, (t) => ({
    title: t('preorderSlip.cancelled'),
    facts: [
      ...(approver ? [[t('preorderSlip.approved'), `${approver} (PIN)`] as const] : []),
      [t('preorderSlip.reason'), why || t(`preorderCancel.reason.${reason}`)],
    ],
    sums: [
      ...handoverSums([row], t),
      ...(fee > 0 ? [[t('preorderSlip.fee'), -fee] as const] : []),
      ...(back > 0 ? [[t(`titipanHandover.way.${way}`), back] as const] : []),
    ],
    main: [t('preorderSlip.back'), back],
    signed: back > 0 ? t('preorderSlip.signed') : undefined,
  }));

/** From what the goods are listed at to what was paid for them, of all that ends together. */
export function handoverSums(rows: readonly TitipanRow[], t: Said): [label: string, amount: number][] {
  // Amounts with the same label are added up over all rows, and a Map keeps the labels in the
  // order in which they first came. Two orders with 10.000 and 5.000 under one label give a single
  // line of 15.000.
  const between = new Map<string, number>();
  for (const { label, amount } of rows.flatMap((row) => rowsBetween(row, t)))
    between.set(label, (between.get(label) ?? 0) + amount);
  return [
    ...between,
    [t('titipanHandover.total'), addAmounts(rows.map(({ grand_total_minor }) => grand_total_minor))],
    [t('preorderSlip.paid'), addAmounts(rows.map(({ paid_minor }) => paid_minor))],
  ];
}

/** Goods that were paid ahead leave without a receipt: this says that they have left, with whom, and what stays. */
export const printHandoverSlip = (
  rows: readonly TitipanRow[],
  outlet: Outlet,
  leaving: { by: string; serials: Readonly<Record<string, string>> },
  staying: readonly Preorder[],
): Promise<void> =>
  print('preorder_handover', rows, outlet, (t, locale) => ({
    title: t('preorderSlip.handedOver'),
    npwp: getCachedReceiptConfig().npwp,
    facts: [
      ...(leaving.by.trim() ? [[t('preorderSlip.by'), leaving.by.trim()] as const] : []),
      ...rows.flatMap(({ order_id }) => {
        // Serials are looked up by order id. One that is missing or has only spaces gives no line.
        const serial = leaving.serials[order_id]?.trim();
        return serial ? [['SN', serial] as const] : [];
      }),
    ],
    sums: handoverSums(rows, t),
    notes: staying.map((each) => stayingText(each, { t, locale })),
  }));

/*
 * Builds the nota of a preorder, as data for the screen and as a job for the printer. Printing has
 * three ways in: a run over all that was ordered together, one after a deposit, and a guarded
 * reprint. They meet in print, which builds, renders and queues a single nota. The first takes its
 * rows as the mates, while the other two find them with orderedWith.
 */
import { outletClock } from '@meradin/domain/schedule/businessDay';
import { localDate } from '@meradin/domain/schedule/localDate';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { getActiveTenant } from '../../api/storage/activeTenant';
import { peekTitipanSettings } from '../../api/titipan/titipanSettings';
import { langToLocale } from '../../i18n/lang';
import { type TextParams, translate } from '../../i18n/translate';
import { dayLabel } from '../../kit/dates/dayLabel';
import { printsByItself } from '../../payment/afterPayment';
import { DEFAULT_STATION } from '../../printer/printerDevice';
import { loadPrintLang } from '../../printer/printLang';
import { enqueuePrint } from '../../printer/queue';
import { guardedReprint, type ReprintOutcome } from '../../printer/receiptReprintGuard';
import { titipanSlip } from '../../titipan/papers/titipanSlip';
import { standingParts, withPaid } from '../board/preorder';
import { agreedTerms, termsText } from '../visit/termsText';
import { type PreorderNota, renderPreorderNota } from './renderPreorderNota';

interface Place {
  outlet: Outlet;
  settings: TitipanSettings | null;
}

/** In the language of the paper. `together` are all that were ordered in one go. */
export async function preorderNota(
  row: TitipanRow,
  together: readonly TitipanRow[],
  place: Place,
): Promise<PreorderNota> {
  const lang = await loadPrintLang();
  const t = (key: string, params?: TextParams) => translate(key, lang, params);
  // The moment is turned into a day on the outlet's clock. With an offset of 480 minutes,
  // 15:59:59.999 UTC on 10 January is still 10 January there, one millisecond before the next day.
  const day = localDate(Date.parse(row.ready_at), outletClock(place.outlet).utcOffsetMin);
  // The slip is spread first, so that what follows wins over fields of the same name. Each fact is
  // a label with the rows it points to, and one without rows is dropped. Mates are told apart by
  // order id and not by identity, because printAfterDeposit passes a copy of the row that the list
  // doesn't hold.
  return {
    ...titipanSlip(row, { ...place, lang }),
    // A day is promised, and no hour of it.
    ready: row.status === 'ready' ? t('preorderNota.now') : dayLabel(day, langToLocale(lang)),
    terms: termsText(agreedTerms(row, place.settings), t),
    facts: [
      [t('preorderNota.partOf'), row.preorder?.split_root ? [row.preorder.split_root] : []] as const,
      [t('preorderNota.parts'), standingParts(row)] as const,
      [t('preorderNota.mates'), together.filter(({ order_id }) => order_id !== row.order_id)] as const,
    ].flatMap(([label, rows]) =>
      rows.length > 0 ? [[label, rows.map(({ nota_number }) => nota_number).join(', ')] as const] : [],
    ),
    texts: { ordered: t('preorderNota.ordered'), agreed: t('preorderNota.agreed') },
  };
}

/**
 * The queue and the reprint guard must use the same key for the same order, so both take it from
 * here.
 */
const keyOf = ({ order_id }: TitipanRow) => `nota:${order_id}`;

async function print(row: TitipanRow, together: readonly TitipanRow[], place: Place): Promise<void> {
  const payload = renderPreorderNota(await preorderNota(row, together, place));
  enqueuePrint({
    kind: 'preorder_nota',
    label: `Nota ${row.nota_number}`,
    orderKey: keyOf(row),
    payload,
    station: DEFAULT_STATION,
    tenantId: getActiveTenant() ?? undefined,
  });
}

/** One for each thing that was ordered, right behind the receipt. */
export async function printNotas(rows: readonly TitipanRow[], place: Place): Promise<void> {
  // One at a time: each nota is in the queue before the next is built, which keeps the papers in
  // the order of the rows.
  for (const row of rows) await print(row, rows, place);
}

/** The paper that the customer has doesn't know of it. `all` has what else was ordered in the same go. */
export function printAfterDeposit(row: TitipanRow, amount: number, all: readonly TitipanRow[]): void {
  const outlet = getTillOutlet();
  // Without an outlet at the till, or where papers don't print by themselves, nothing is queued.
  if (!outlet || !printsByItself()) return;
  const place = { outlet, settings: peekTitipanSettings(outlet.id) };
  // Printed with the deposit counted in through withPaid, and not from the row as it was passed.
  // Nothing waits for it.
  void print(withPaid(row, amount), orderedWith(row, all), place);
}

/** Once more, with what `all` has of the same visit. */
export const reprintPreorderNota = (
  row: TitipanRow,
  all: readonly TitipanRow[],
  place: Place,
): Promise<ReprintOutcome> => guardedReprint(keyOf(row), () => print(row, orderedWith(row, all), place));

export function orderedWith(row: TitipanRow, all: readonly TitipanRow[]): readonly TitipanRow[] {
  // Without a visit id the answer is empty. Comparing anyway would match undefined with undefined
  // and make mates of all orders that have no visit. Otherwise the row itself is in the result
  // too, if the list has it, and preorderNota takes it out.
  const visit = row.preorder?.visit_id;
  return visit ? all.filter(({ preorder }) => preorder?.visit_id === visit) : [];
}

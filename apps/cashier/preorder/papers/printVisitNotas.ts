/*
 * Makes the notas for the orders of one visit and queues them for the printer, by themselves after
 * a sale or one at a time as a reprint. Both ways go through print, which gathers the data in the
 * paper's language, has it rendered and queues the bytes. The reprint is guarded with the same key
 * that its job carries.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { getActiveTenant } from '../../api/storage/activeTenant';
import { ensureLangLoaded, type TextParams, translate } from '../../i18n/translate';
import { printsByItself } from '../../payment/afterPayment';
import { DEFAULT_STATION } from '../../printer/printerDevice';
import { effectivePrintLang } from '../../printer/printLang';
import { enqueuePrint } from '../../printer/queue';
import { guardedReprint, type ReprintOutcome } from '../../printer/receiptReprintGuard';
import { titipanSlip } from '../../titipan/papers/titipanSlip';
import { termsText } from '../visit/termsText';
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
  // A language that can't be determined doesn't stop the paper: it falls back to 'ID'.
  const lang = await effectivePrintLang().catch(() => 'ID' as const);
  // Has to come before the first translate, which is synchronous and can't wait for texts. A
  // failed load is swallowed, so the nota goes on with whatever translate gives.
  await ensureLangLoaded(lang).catch(() => undefined);
  const t = (key: string, params?: TextParams) => translate(key, lang, params);
  // The row is left out of its own mates by identity, so together must hold the very same object
  // and not a copy. In printVisitNotas it does, as row and rows come from one array.
  return {
    ...titipanSlip(row, { ...place, lang }),
    terms: termsText(place.settings, t),
    mates: together.filter((each) => each !== row).map(({ nota_number }) => nota_number),
    texts: { ordered: t('preorderNota.ordered'), mates: t('preorderNota.mates') },
  };
}

/**
 * Shared by the queued job and the reprint guard; the two must stay equal for one order.
 */
const keyOf = ({ order_id }: TitipanRow) => `nota:${order_id}`;

async function print(row: TitipanRow, together: readonly TitipanRow[], place: Place): Promise<void> {
  const payload = renderPreorderNota(await preorderNota(row, together, place));
  enqueuePrint({
    ...{ kind: 'preorder_nota', label: `Nota ${row.nota_number}`, orderKey: keyOf(row), payload },
    ...{ station: DEFAULT_STATION, tenantId: getActiveTenant() ?? undefined },
  });
}

/** Right behind the receipt, where the outlet wants papers by themselves. */
export async function printVisitNotas(rows: readonly TitipanRow[], place: Place): Promise<void> {
  // Checked once for the whole visit, before any nota is built. The loop then awaits each one, so
  // the jobs are queued in the order of the rows.
  if (!printsByItself()) return;
  for (const row of rows) await print(row, rows, place);
}

/**
 * Doesn't ask printsByItself, as somebody wants this paper now. It passes no mates.
 */
export const reprintPreorderNota = (row: TitipanRow, place: Place): Promise<ReprintOutcome> =>
  guardedReprint(keyOf(row), () => print(row, [], place));

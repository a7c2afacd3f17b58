/*
 * Builds the slip of an order and puts its papers into the print queue: the nota, then the bag
 * labels if wanted. A first print calls for the slip and then queues it; a reprint does both
 * behind a guard that goes by the order's key.
 */
import { shortNota } from '@meradin/domain/titipan/notaNumber';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { getActiveTenant } from '../../api/storage/activeTenant';
import { DEFAULT_STATION } from '../../printer/printerDevice';
import { effectivePrintLang } from '../../printer/printLang';
import { canPrintHere } from '../../printer/printSupport';
import { enqueuePrint } from '../../printer/queue';
import { guardedReprint, type ReprintOutcome } from '../../printer/receiptReprintGuard';
import { getActivePrinter } from '../../printer/registry';
import { renderBagLabel, renderNota } from './renderNota';
import { type TitipanSlip, titipanSlip } from './titipanSlip';

/**
 * What the slip needs to know of the shop besides the order itself.
 */
interface Place {
  outlet: Outlet;
  settings: TitipanSettings | null;
}

/**
 * If the print language can't be read, the slip is made in 'ID' rather than not at all.
 */
export const slipOf = async (row: TitipanRow, place: Place): Promise<TitipanSlip> =>
  titipanSlip(row, { ...place, lang: await effectivePrintLang().catch(() => 'ID' as const) });

export type Printed = 'printing' | 'noPrinter';

/** Which slips of the print queue are this order’s. */
export const notaKey = (orderId: string) => `nota:${orderId}`;

/** The customer's paper first; then one label for each bag, where the outlet wants them. */
export function printSlips(slip: TitipanSlip, orderId: string, { labels }: { labels: boolean }): Printed {
  // Nobody has asked for it: the number on the screen says what to do instead.
  if (!canPrintHere() || !getActivePrinter()) return 'noPrinter';
  const nota = shortNota(slip.notaNumber);
  const about = { station: DEFAULT_STATION, tenantId: getActiveTenant() ?? undefined };
  // Carries the order's key, the same one that the reprint guard is given; the labels go without
  // it.
  enqueuePrint({
    ...about,
    kind: 'titipan_nota',
    label: `Nota ${slip.notaNumber}`,
    orderKey: notaKey(orderId),
    payload: renderNota(slip),
  });
  // Three bags give 1/3, 2/3 and 3/3. Without labels, or with a count of zero, the loop ends
  // before its first turn.
  for (let bag = 1; labels && bag <= slip.bags; bag++) {
    enqueuePrint({
      ...about,
      kind: 'bag_label',
      label: `Label ${nota} ${bag}/${slip.bags}`,
      payload: renderBagLabel(slip, bag),
    });
  }
  // Says that the slips are queued, not that paper has come out.
  return 'printing';
}

export const reprintNota = (
  row: TitipanRow,
  place: Place,
  { labels }: { labels: boolean },
): Promise<ReprintOutcome> =>
  guardedReprint(notaKey(row.order_id), async () => {
    // The slip is built inside the guarded step, from the row as it was passed in.
    printSlips(await slipOf(row, place), row.order_id, { labels });
  });

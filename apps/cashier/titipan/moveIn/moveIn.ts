import { outletClock } from '@meradin/domain/schedule/businessDay';
import { formatNota } from '@meradin/domain/titipan/notaNumber';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { giveNotaBack, type NotaScope } from '../../api/titipan/notaNumbers';
import { openDropOff } from '../../api/titipan/titipanWrites';
import { stampCashier } from '../../submit/stampCashier';
import { drawNota } from '../intake/saveDropOff';
import type { PaperNota } from './paperNotas';

export interface MovedIn {
  /** Its number from now on. */
  nota: string;
  /** The server doesn't know of it yet. */
  isQueued: boolean;
}

/** Makes an order of it, with a number of this till. Rejects when the server refuses. */
export async function moveIn(
  paper: PaperNota,
  { outlet, settings, scope }: { outlet: Outlet; settings: TitipanSettings | null; scope: NotaScope },
): Promise<MovedIn> {
  const nota = await drawNota(scope);
  const prefix = settings?.nota_prefix ?? 'LDY';
  const name = paper.name.trim();
  const rest = paper.rest ?? 0;
  // The start of that day by the clock on the outlet's wall.
  const readyAt = Date.parse(`${paper.day}T00:00:00Z`) - outletClock(outlet).utcOffsetMin * 60_000;
  const body = stampCashier({
    client_event_id: paper.id,
    outlet_id: outlet.id,
    vertical: outlet.vertical,
    fulfillment_type: 'pickup' as const,
    customer_name: name,
    lines: [
      {
        item_id: '',
        is_open_item: true,
        open_name: paper.contents.trim() || 'Titipan lama',
        quantity: 1,
        unit_price_minor: rest,
        line_subtotal: rest,
        line_total: rest,
        // What was agreed on then is all that is owed.
        open_taxable: false,
        open_apply_ppn: false,
        open_apply_pb1: false,
      },
    ],
    titipan: {
      device_id: scope.deviceId,
      nota_letter: nota.letter,
      nota_seq: nota.seq,
      ...(prefix && { nota_prefix: prefix }),
      customer_name: name,
      customer_phone: paper.phone.trim(),
      notes: paper.contents.trim(),
      bags: 1,
      ready_at: new Date(readyAt).toISOString(),
      pay_timing: 'pickup' as const,
      pindahan: true,
      legacy_number: paper.number.trim(),
    },
  });
  try {
    const notaNumber = formatNota(prefix, nota.letter, nota.seq);
    const opened = await openDropOff(body, { notaNumber, lineIds: [] });
    return { nota: opened.notaNumber, isQueued: !opened.row };
  } catch (error) {
    giveNotaBack(scope, nota);
    throw error;
  }
}

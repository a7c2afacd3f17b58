import { formatNota } from '@meradin/domain/titipan/notaNumber';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { getPairedDeviceId } from '../../api/http/pairedDevice';
import { clockNow } from '../../api/http/serverClock';
import { getActiveTenant } from '../../api/storage/activeTenant';
import { peekTitipanBoard } from '../../api/titipan/board';
import { type Nota, type NotaScope, nextNota } from '../../api/titipan/notaNumbers';
import { openDropOff } from '../../api/titipan/titipanWrites';
import type { Cart } from '../../cart/cart';
import { getCart, swapCart } from '../../cart/cartStore';
import { getTotals } from '../../cart/useTotals';
import { getCatalog } from '../../catalog/useCatalog';
import { createStore } from '../../platform/createStore';
import { billLines, localIdOf } from '../../submit/billLines';
import { saveLiveCart } from '../../submit/liveCart';
import { buildOpenTabBody } from '../../submit/openTabBody';
import { rowFromOpen } from '../board/goods';
import type { TitipanSlip } from '../papers/titipanSlip';
import { bagsOfOrder, newDropOff, whoOf, workersOf } from './dropOff';
import { hasBags, refFieldOf } from './refField';

/** Null on a device that is no till. */
export function notaScopeOf(outletId: string): NotaScope | null {
  const [tenantId, deviceId] = [getActiveTenant(), getPairedDeviceId()];
  return tenantId && deviceId ? { tenantId, outletId, deviceId } : null;
}

/** The next number of this till, above those that the board knows under its letter. */
export const drawNota = (scope: NotaScope): Promise<Nota> =>
  nextNota(scope, {
    extraFloor: (letter) =>
      Math.max(
        0,
        ...(peekTitipanBoard(scope.outletId) ?? [])
          .filter(({ nota_letter }) => nota_letter === letter)
          .map(({ nota_seq }) => nota_seq),
      ),
  });

/** What was taken in last, until the next customer's first tap. */
export interface SavedDropOff {
  row: TitipanRow;
  /** Is to be paid now. */
  due: number;
  /** Nobody took the money that was asked for. */
  isUnpaid?: boolean;
  /** What came out of the printer. The till may lock itself, and show this again. */
  printed?: TitipanSlip;
}
export const savedDropOff = createStore<SavedDropOff | null>(null);

interface Intake {
  outlet: Outlet;
  settings: TitipanSettings | null;
  scope: NotaScope;
  readyAt: string;
  due: number;
}

/** Takes the order in and empties the ticket. Rejects when the server refuses, and then all stands as it was. */
export async function saveDropOff(cart: Cart, intake: Intake): Promise<SavedDropOff> {
  const { outlet, settings, scope, readyAt, due } = intake;
  const { dropOff = newDropOff() } = cart as { dropOff: NonNullable<Cart['dropOff']> };
  const totals = getTotals(cart);
  const nota = dropOff.nota ?? (await drawNota(scope));
  const prefix = settings?.nota_prefix ?? 'LDY';
  const { name, phone } = whoOf(cart);
  const { kind } = refFieldOf(settings);
  const about = (text: string) => (kind !== 'none' && text.trim()) || undefined;
  const body = {
    ...buildOpenTabBody({ ...cart, promotions: [] }, outlet, billLines(cart.order, totals)),
    client_event_id: dropOff.id,
    customer_name: name.trim(),
    bill_total_minor: totals.totalRounded,
    ...(cart.queue && { queue_entry_id: cart.queue.entryId }),
    ...(cart.bookingId && { booking_id: cart.bookingId }),
    titipan: {
      device_id: scope.deviceId,
      nota_letter: nota.letter,
      nota_seq: nota.seq,
      ...(prefix && { nota_prefix: prefix }),
      customer_name: name.trim(),
      customer_phone: phone.trim(),
      ready_at: readyAt,
      bags: hasBags(settings) ? (dropOff.bags ?? bagsOfOrder(cart.order)) : 1,
      notes: dropOff.notes.trim(),
      pay_timing: dropOff.pay,
      ref_label: about(dropOff.ref),
      item_desc: about(dropOff.item),
      ...(settings?.ask_worker_at_start && { workers: workersOf(cart.order) }),
    },
  };
  const notaNumber = formatNota(prefix, nota.letter, nota.seq);
  const opened = await openDropOff(body, { notaNumber, lineIds: cart.order.map(localIdOf) });
  const at = new Date(clockNow()).toISOString();
  const saved = {
    row:
      opened.row ??
      rowFromOpen(
        body,
        { id: opened.orderId, at, notaNumber: opened.notaNumber },
        getCatalog().knownItemsById,
      ),
    due,
  };
  savedDropOff.set(saved);
  // What was taken in must not be taken in again, whatever happens to this till now.
  if (getCart().epoch === cart.epoch) {
    swapCart({ orderType: cart.orderType, dropOff: newDropOff() });
    saveLiveCart(outlet.id, getCart());
  }
  return saved;
}

import type { KitchenPrintOwner } from '@meradin/wire/bills/bills';
import type { NewLines } from '@meradin/wire/bills/orders';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { OrderItemRow } from '../bills/rows.ts';
import type { Telling } from '../core/call.ts';
import { isPrinterAwake } from './printers.ts';
import { isPrintedInKitchen, isStale, isToMake, makeJob } from './printJobs.ts';

/** What the till that sends a round says of its tickets. */
type TillPrinting = Pick<
  NewLines,
  'kitchen_print_client_mode' | 'kitchen_printed' | 'kitchen_till_prints' | 'kitchen_needs_printer'
>;

interface Sending {
  outlet: Outlet;
  /** What is cooked from now on: ordered, called or paid a moment ago. */
  lines: readonly OrderItemRow[];
  /** By which the job is known: the event that brought them. */
  round: string;
  /** Missing where no till has sent them, as with what guests order or pay by themselves. */
  till?: TillPrinting;
}

/**
 * The way of every dish to the kitchen's paper, whoever has ordered it and whenever it is released; displays read the
 * lines themselves. Says who prints: the till that sends the round, or else the kitchen's own device. Where neither can,
 * whichever till has a printer takes the job.
 */
export function sendToKitchen(
  { db, now, publish }: Telling,
  { outlet, lines, round, till }: Sending,
): KitchenPrintOwner {
  // A till that hasn't heard yet that the kitchen prints does it itself, unless it can't.
  const printsAsBefore =
    till && till.kitchen_print_client_mode !== 'kitchen_device' && !till.kitchen_needs_printer;
  const isByKitchen = isPrintedInKitchen(outlet) && !printsAsBefore;
  if (till && printsItself(till)) return 'cashier';
  const cooked = lines.filter((line) => isToMake(line, outlet.uses_kds === true));
  const sentAt = cooked.map(({ called_at, batch_sent_at }) => called_at ?? batch_sent_at).sort()[0] ?? now;
  const made = makeJob(db, {
    outlet_id: outlet.id,
    round,
    lines: cooked,
    ...(!isByKitchen && { by_tills: true }),
    // Somebody has told the kitchen of what a phone has kept for long.
    ...(isStale({ created_at: sentAt }, now) && { created_at: sentAt }),
  });
  if (made && !isByKitchen) publish(outlet.id, { kind: 'kitchen_overdue' });
  return made && isByKitchen ? 'kitchen' : 'cashier';

  function printsItself(till: TillPrinting): boolean {
    if (!till.kitchen_print_client_mode || till.kitchen_printed) return true;
    // With the device switched off, the kitchen would wait until a till stands in.
    if (isByKitchen) return till.kitchen_till_prints === true && !isPrinterAwake(db, outlet.id, now);
    return !till.kitchen_needs_printer;
  }
}

/*
 * Turns a round of order lines into kitchen tickets and hands them to the router.
 * printKitchenRound checks the automatic printing setting, builds the head and passes it to
 * kitchenRoundOf, which adds language, cashier, projected lines and outlet settings. Outcomes
 * reach the caller through the route's callbacks, not through exceptions. kitchenRoundOf alone has
 * no such guard, so whoever calls it directly must handle a rejection.
 */
import type { FulfillmentType } from '@meradin/wire/bills/bills';
import type { RoundToPrint } from '../api/outbox/slots';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { getCachedReceiptConfig } from '../api/payment/receiptConfig';
import { showStoredCatalog } from '../catalog/catalogStore';
import { ensureLangLoaded, translate } from '../i18n/translate';
import { shouldPrintKitchenTicketOnSend } from '../printer/autoPrint';
import { kitchenPrintLang } from '../printer/printLang';
import { getStaffSession } from '../session/staffSession';
import { kitchenCatalog } from './kitchenCatalog';
import { type KitchenLineBody, projectKitchenLines } from './projectKitchenLines';
import { noteReceiptFallback } from './receiptFallback';
import { type RouteOptions, routeKitchenTickets } from './routeKitchenTickets';
import type { KitchenRound } from './ticket';

type RoundHead = Omit<KitchenRound, 'lines' | 'lang' | 'cashier' | 'ticketOrder'>;

/** In the words of this till's screens, which are the kitchen's too. */
export async function kitchenRoundOf(
  head: RoundHead,
  lines: readonly KitchenLineBody[],
): Promise<KitchenRound> {
  const lang = await kitchenPrintLang().catch(() => 'ID' as const);
  // Neither step may cost the kitchen its ticket: an unknown language becomes ID, and texts that
  // fail to load are passed over.
  await ensureLangLoaded(lang).catch(() => undefined);
  // Just after a start: which station a line goes to is what the last run knew.
  await showStoredCatalog();
  // The catalog is read only now, after the stored one was shown; it may still be null, and the
  // lines are projected without it.
  return {
    ...head,
    lang,
    cashier: getStaffSession()?.staffName.trim() || '—',
    lines: projectKitchenLines(lines, kitchenCatalog(), lang),
    ticketOrder: getTillOutlet()?.kitchen_ticket_order,
    secondaryNameLangs: getCachedReceiptConfig().secondaryNameLangs,
  };
}

interface RoundOptions extends RouteOptions {
  /** For a round that the kitchen would else never get. */
  ignoreAutoPrintToggle?: boolean;
}

/** Resolves when the round's tickets are in the queue. Never rejects: `onRoundFailed` tells why there are none. */
export async function printKitchenRound(round: RoundToPrint, options: RoundOptions = {}): Promise<void> {
  const { ignoreAutoPrintToggle, ...route } = options;
  try {
    if (!ignoreAutoPrintToggle && !shouldPrintKitchenTicketOnSend()) {
      route.onRoundFailed?.('auto_print_off');
      return;
    }
    const head = {
      orderId: round.localOrderId,
      orderNumber: round.localOrderNumber,
      tableLabel: round.tableLabel,
      openedAt: round.clientCreatedAt,
      ...customerNameTicketFields(round.customerName, round.fulfillmentType),
    };
    const ready = await kitchenRoundOf(head, round.lines as readonly KitchenLineBody[]);
    const copyLabel = round.maybePrinted ? translate('kitchenPrint.again', ready.lang) : undefined;
    const { unpairedStations } = routeKitchenTickets({ ...ready, copyLabel }, route);
    // Left out for rounds that bypass the setting, such as those from printOwedRound.
    if (!ignoreAutoPrintToggle) noteReceiptFallback(unpairedStations);
  } catch (error) {
    console.warn('kitchen: a round was not printed', error);
    route.onRoundFailed?.(error instanceof Error ? error.message : String(error));
  }
}

/**
 * A blank name drops the fulfillment type too: " Dewi " gives Dewi with its type, and "  " adds no
 * field to the head.
 */
export const customerNameTicketFields = (
  name: string | undefined,
  fulfillmentType: FulfillmentType | undefined,
): Pick<KitchenRound, 'customerName' | 'fulfillmentType'> =>
  name?.trim() ? { customerName: name.trim(), fulfillmentType } : {};

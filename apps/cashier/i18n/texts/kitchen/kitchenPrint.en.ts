/*
 * Tells staff in English who prints the kitchen tickets and what to do when one does not come out.
 * At the till, a banner and hints lead to a sheet where the late ticket can be printed or marked
 * as known. On the kitchen tablet, further texts ask whether it prints, choose its stations and
 * explain its problems. The settings texts pick the till or the tablet as printer, with the till
 * standing in when the tablet is off.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './kitchenPrint.id';

/**
 * The sheet has three hints because the right step differs: print here, read the ticket aloud
 * without a printer, or look first if it may have come out. Mixing up the last one could get a
 * dish cooked twice. With number 12 and m 7, 'lateTpl' reads '12 (7 min)'. The offline banner
 * exists with and without {time}, so an unknown start leaves no gap in the sentence. Endings such
 * as 'print_failed' and 'kitchen_device' are codes and stay as they are.
 */
export const texts: SameKeys<typeof indonesian> = {
  'kitchenPrint.salinanDapur': 'KITCHEN COPY',
  'kitchenPrint.bannerTpl': 'Kitchen tickets not printed: {n}',
  'kitchenPrint.lateTpl': '{number} ({m} min)',
  'kitchenPrint.tableTpl': 'Table {code}',
  'kitchenPrint.hint.noPrinter': 'This till has no kitchen printer.',
  'kitchenPrint.hint.bothFailed': 'The printer here failed, too.',
  'kitchenPrint.hint.maybe': 'Look at the kitchen’s printer first: it may have come out.',
  'kitchenPrint.hint.stale': 'Ask the kitchen first.',
  'kitchenPrint.overdueSheetSubTpl': 'Sent {m} min ago · waiting: {n}',
  'kitchenPrint.overdueSheetHint':
    'This ticket hasn’t been printed. Print it here and bring it to the kitchen.',
  'kitchenPrint.overdueSheetHintNoPrinter':
    'This ticket hasn’t been printed, and this till has no kitchen printer. Read it to the kitchen.',
  'kitchenPrint.overdueSheetHintMaybe':
    'This ticket may have come out already, or will once there is paper. Look at the kitchen’s printer first, so that nothing is cooked twice.',
  'kitchenPrint.overduePrintHere': 'Print here',
  'kitchenPrint.known': 'The kitchen knows',
  'kitchenPrint.said.printed': 'Printed. Bring it to the kitchen',
  'kitchenPrint.said.failed': 'The printer here didn’t print it. Read the ticket to the kitchen',
  'kitchenPrint.said.gone': 'This ticket was printed elsewhere',
  'kitchenMode.print.question': 'Print kitchen tickets from this tablet?',
  'kitchenMode.print.questionBody':
    'This outlet prints its tickets in the kitchen. Choose Yes if the printer is connected to this tablet.',
  'kitchenMode.print.yes': 'Yes, print here',
  'kitchenMode.print.no': 'No',
  'kitchenMode.banner.mute': 'Tap the screen once to hear new orders.',
  'kitchenMode.banner.offline.printer':
    'Not connected since {time}. New orders neither appear nor print: ask the cashier.',
  'kitchenMode.banner.offline.printerNoTime':
    'Not connected to the server. Orders can’t be seen or printed yet: ask the cashier.',
  'kitchenMode.banner.printer.open': 'Open printer',
  'kitchenMode.health.roleDisplay': 'Kitchen tickets aren’t printed on this tablet.',
  'kitchenMode.print.noneYet': 'No ticket has been printed here yet.',
  'kitchenMode.print.again': 'Print the ticket again',
  'kitchenMode.print.menu': 'Print kitchen tickets',
  'kitchenMode.print.toggle': 'This tablet prints tickets',
  'kitchenMode.print.toggleDesc': 'Each new order comes out of the kitchen’s printer',
  'kitchenMode.print.stations': 'Tickets for',
  'kitchenMode.print.elsewhere':
    'Another tablet prints all tickets, too. Choose the stations that are printed here.',
  'kitchenMode.print.allStations': 'All',
  'kitchenMode.print.lastTpl': 'Last printed: {number}, {time}',
  'kitchenMode.print.problem.no_printer':
    'No tickets come out here: there is no printer. The till prints them.',
  'kitchenMode.print.problem.print_failed':
    'The kitchen’s printer doesn’t print. Check its paper and connection; the till stands in.',
  'kitchenMode.print.problem.one_failed':
    'One of the printers doesn’t print. Check its paper and connection; the till stands in.',
  'kitchenMode.print.problem.kitchen_device_not_print_capable':
    'Connect this tablet again before it can print tickets.',
  'kitchenMode.print.problem.station_gone':
    'A station whose tickets are printed here was renamed or removed. Choose again.',
  'kitchenMode.print.problem.kds_disabled': 'This outlet no longer uses a kitchen display.',
  'kdsSettings.printer': 'Kitchen tickets are printed by',
  'kdsSettings.printerDesc': 'If the kitchen tablet is off, the till prints them',
  'kdsSettings.printer.cashier': 'Till',
  'kdsSettings.printer.kitchen_device': 'Kitchen tablet',
};

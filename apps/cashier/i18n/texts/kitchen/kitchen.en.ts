/*
 * Guides staff in English through a kitchen ticket that failed to print: print again, use another
 * printer, read it aloud or drop it.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './kitchen.id';

/**
 * Dropping takes two taps, so 'dropSure' follows 'drop'. The banner puts {n} after a colon and
 * reads well for 1 or 5.
 */
export const texts: SameKeys<typeof indonesian> = {
  'kitchen.copy': 'COPY',
  'kitchen.tellThem': 'Tell the kitchen',
  'kitchenPrintFailed.bannerTpl': 'Kitchen tickets not printed: {n}',
  'kitchenPrintFailed.open': 'View',
  'kitchenPrintFailed.again': 'Print again',
  'kitchenPrintFailed.elsewhereTpl': 'Print on {printer}',
  'kitchenPrintFailed.printedTpl': 'Printed on {printer}',
  'kitchenPrintFailed.failedAgainTpl': '{printer} didn’t print it either. Read the ticket to the kitchen.',
  'kitchenPrintFailed.drop': 'The kitchen knows, drop the ticket',
  'kitchenPrintFailed.dropSure': 'Tap again to drop it',
};

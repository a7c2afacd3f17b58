/*
 * English labels for a stock report over a span of days, from the opening figure through the kinds
 * of movement to the closing one, with a separate part for losses.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './stockMovement.id';

/**
 * The plural form is chosen twice in the uncosted message so noun and verb agree: 1 gives “1 item
 * … so it is left out”, 3 gives “3 items … so they are left out”.
 */
export const texts: SameKeys<typeof id> = {
  'stock.place.movement': 'Stock report',
  'stockMovement.none': 'No stock was recorded on these days.',
  'stockMovement.lost': 'Lost',
  'stockMovement.noneLost': 'Nothing was lost or thrown away.',
  'stockMovement.ofDish': 'Cancelled order',
  'stockMovement.nobody': 'Nobody noted who',
  'stockMovement.still': 'Did not move',
  'stockMovement.used': 'Used',
  'stockMovement.soldOrUsed': 'Sold and used',
  'stockMovement.repriced': 'Price changes',
  'stockMovement.uncostedTpl':
    'The cost of {n} {n:item|items} is not known yet, so {n:it is|they are} left out.',
  'stockMovement.kind.opening': 'At the start',
  'stockMovement.kind.received': 'Received',
  'stockMovement.kind.produced_in': 'Produced',
  'stockMovement.kind.transfer_in': 'From other outlets',
  'stockMovement.kind.sold': 'Sold',
  'stockMovement.kind.transfer_out': 'To other outlets',
  'stockMovement.kind.returned_to_supplier': 'Returned',
  'stockMovement.kind.production_out': 'Into production',
  'stockMovement.kind.adjustment': 'Count difference',
  'stockMovement.kind.waste': 'Thrown away',
  'stockMovement.kind.closing': 'At the end',
};

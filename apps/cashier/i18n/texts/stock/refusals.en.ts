/*
 * English messages for refused stock entries: suppliers, batches, serial numbers, weights, counts
 * and deliveries. The error code forms the key, and the text tells the user what to do next where
 * there is something to do. The type-only import disappears when compiled, so the Indonesian table
 * is not loaded through it.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * Four of the serial messages carry {serial}, which has to keep that spelling in each language to
 * be filled. The curly apostrophes, as in “can’t”, do not end the single-quoted strings; a
 * straight one would need a backslash.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.supplierExists': 'That name is on the list already. Take this one off instead.',
  'error.code.stockQuantityInvalid': 'That quantity can’t be right. Please check it.',
  'error.code.batchCodeRequired': 'This item needs a batch code and an expiry date.',
  'error.code.serialNotFound': 'This serial number can’t be found.',
  'error.code.serialInStock': 'Serial number {serial} is in stock already.',
  'error.code.serialNotInStock': 'Serial number {serial} isn’t in stock. Pick another piece.',
  'error.code.serialTaken': 'Serial number {serial} belongs to another piece.',
  'error.code.serialSettled':
    'The piece with number {serial} has just been sold or taken out of stock, so its number stays.',
  'error.code.serialsCountMismatch': 'The serial numbers don’t match the quantity.',
  'error.code.dualUnitWeightRequired': 'Enter the weight as well.',
  'error.code.dualUnitNeedsWeight': 'Only for goods whose stock is counted in grams, ons or kg.',
  'error.code.valuationBeforeLedger': 'Stock values weren’t recorded yet on that date.',
  'error.code.stockNotCounted': 'Count the stock first, then you can be reminded.',
  'error.code.supplierMissing': 'Choose the supplier first.',
  'error.code.stockFromRecipe': 'Its figure follows the recipe. Count the ingredients instead.',
  'error.code.returnAboveDelivery': 'More can’t go back than came.',
  'error.code.deliveryInOtherUnit':
    'These goods are counted in another unit now, so this delivery can’t be changed. Count the stock instead.',
};

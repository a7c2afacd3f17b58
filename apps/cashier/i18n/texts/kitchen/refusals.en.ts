/*
 * Explains in English why a change to an order's kitchen state or to a station was refused.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * The 40 is plain text and does not follow the limit it describes.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.invalidKitchenTransition': 'Another device has already changed this order’s state.',
  'error.code.stationExists': 'There is already a station “{name}”.',
  'error.code.stationNameRequired': 'Give the station a name first.',
  'error.code.stationNameTooLong': 'A station’s name can have 40 letters at most.',
  'error.code.stationNotFound': 'This station is gone. Reload and try again.',
};

/*
 * English wording for scanning barcodes with the camera, including what to do when it can't be
 * used.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './scan.id';

/**
 * Each camera problem has its own way out: denied pairs with allow, blocked points to the
 * settings, unsupported to typing.
 */
export const texts: SameKeys<typeof id> = {
  'scan.title': 'Scan barcodes',
  'scan.aim': 'Point the camera at a barcode',
  'scan.torchOn': 'Turn the light on',
  'scan.torchOff': 'Turn the light off',
  'scan.minusOne': 'Take one off',
  'scan.asking': 'Allow the camera to scan',
  'scan.denied': 'The camera isn’t allowed yet.',
  'scan.allow': 'Allow the camera',
  'scan.blocked': 'The camera is blocked. Allow it in the device’s settings.',
  'scan.failed': 'The camera didn’t start. Close other apps that use it, then try again.',
  'scan.unsupported': 'The camera can’t be used here. Please type the code.',
};

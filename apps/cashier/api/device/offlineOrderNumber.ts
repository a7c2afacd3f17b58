import { getPairedDeviceId } from '../http/pairedDevice';
import { takeSequence } from './saleSequence';

/** Most restaurants have a table T1. */
const LETTERS = 'ABCDEFGHIJKLMNOPQRSUVWXYZ';

/**
 * What a bill is called in the kitchen until the server has numbered it. The letter is the device's own, or two
 * tills without a connection would both send a "12".
 */
export async function offlineOrderNumber(): Promise<string> {
  const sum = [...(getPairedDeviceId() ?? '')].reduce((total, sign) => total + sign.charCodeAt(0), 0);
  return LETTERS.charAt(sum % LETTERS.length) + (await takeSequence());
}

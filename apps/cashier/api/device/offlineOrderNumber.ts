import { getPairedDeviceId } from '../http/pairedDevice';
import { takeSequence } from './saleSequence';

/**
 * What a bill is called in the kitchen until the server has numbered it. The letter is the device's own, or two
 * tills without a connection would both send a "12".
 */
export async function offlineOrderNumber(): Promise<string> {
  const sum = [...(getPairedDeviceId() ?? '')].reduce((total, sign) => total + sign.charCodeAt(0), 0);
  return String.fromCharCode(65 + (sum % 26)) + (await takeSequence());
}

import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * Chinese reasons why a guest's web request can't be accepted on this device.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.siteRequestTaken': '其他设备已回复该请求。',
  'error.code.siteRequestExpired': '该请求已过期。',
  'error.code.siteRequestOnlineOnly': '网页请求只能在联网时接受。',
};

import { leaveAccount } from '../gate/leaveAccount';
import { clearPinCache } from '../pinCache';
import { forgetRecentLogin } from '../recentLogins';
import type { MerchantSession } from '../types';
import { ownIdHere } from './ownIdHere';

/** Nothing on this device names the person any more, and it is ready for another account. */
export async function leaveDeletedAccount(user: MerchantSession['user']): Promise<void> {
  await Promise.allSettled([clearPinCache(ownIdHere(user)), forgetRecentLogin(user.email)]);
  await leaveAccount();
}

import { leaveAccount } from '../gate/leaveAccount';
import { clearPinCache } from '../pinCache';
import { forgetRecentLogin } from '../recentLogins';
import type { MerchantSession } from '../types';

/** Nothing on this device names the person any more, and it is ready for another account. */
export async function leaveDeletedAccount({ userID, email }: MerchantSession['user']): Promise<void> {
  await Promise.allSettled([clearPinCache(userID), forgetRecentLogin(email)]);
  await leaveAccount();
}

import type { Outlet } from '@meradin/wire/outlet/outlets';
import { currentStatus } from '../api/online/onlineStatus';
import type { Translate } from '../i18n/translate';
import { canPrintKitchenTickets, isKitchenConnected } from '../printer/kitchenConnected';

/** What was cancelled, and that somebody has to tell the cooks where they read of it neither on paper nor on a display. */
export function withKitchenTold(said: string, t: Translate, outlet: Outlet | undefined): string {
  // Displays and other tills' printers hear of it from the server.
  const isHeard = canPrintKitchenTickets() || currentStatus() === 'online';
  const isTold = outlet?.vertical !== 'fnb' || (isHeard && isKitchenConnected(outlet));
  return isTold ? said : `${said}. ${t('kitchen.tellThem')}`;
}

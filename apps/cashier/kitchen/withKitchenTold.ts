import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Translate } from '../i18n/translate';
import { isKitchenConnected } from '../printer/kitchenConnected';

/** What was cancelled, and that somebody has to tell the cooks where they read of it neither on paper nor on a display. */
export const withKitchenTold = (said: string, t: Translate, outlet: Outlet | undefined): string =>
  outlet?.vertical !== 'fnb' || isKitchenConnected(outlet) ? said : `${said}. ${t('kitchen.tellThem')}`;

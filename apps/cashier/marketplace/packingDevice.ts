import type { MarketplaceCount } from '@meradin/wire/marketplace/marketplaceOrders';
import { peekBoolPref, useBoolPref } from '../api/outlet/settingsPrefs';

const NAME = 'marketplace.packingDevice';

/** Whether the parcels are packed where this device stands. */
export const getPackingDevice = () => peekBoolPref(NAME, true);
export const usePackingDevice = () => useBoolPref(NAME, true);

/** Whether the order says that goods are wanted for parcels. */
export const useCartNote = () => useBoolPref('marketplace.cartNote', true);

type Waiting = Pick<MarketplaceCount, 'packer' | 'to_pack'>;

/** Every till tells of questions to the packer, only the packing one of parcels. */
export const shouldChime = (before: Waiting | undefined, now: Waiting, isPackingDevice: boolean): boolean =>
  before !== undefined && (now.packer > before.packer || (isPackingDevice && now.to_pack > before.to_pack));

import { setStrPref, useRawPref } from '../../api/outlet/settingsPrefs';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';

/** The outlet that was set up here and, as far as this device knows, has sold nothing yet. */
const PREF = 'firstSale.guide';

export const startFirstSaleGuide = () => setStrPref(PREF, getTillOutlet()?.id ?? '');
export const endFirstSaleGuide = () => setStrPref(PREF, '');
export const useFirstSaleGuide = (outletId: string | undefined): boolean =>
  useRawPref(PREF) === outletId && outletId !== undefined;

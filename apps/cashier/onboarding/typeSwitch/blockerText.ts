/*
 * Picks the translated sentence for one blocker by its code. Sales and an open shift are tested
 * for, and whatever is left is worded with the number of other outlets.
 */
import type { VerticalChangeBlocker } from '@meradin/wire/onboarding/verticalChange';
import type { Translate } from '../../i18n/translate';

/** What stands in the way of another kind of business. */
export function blockerText(blocker: VerticalChangeBlocker, t: Translate): string {
  if (blocker.code === 'has_transactions') return t('typeSwitch.salesTpl', { count: blocker.count });
  if (blocker.code === 'shift_open') {
    // A null device name, like any other than 'phone', is worded as a tablet.
    const device = t(blocker.device_name === 'phone' ? 'typeSwitch.phone' : 'typeSwitch.tablet');
    return t('typeSwitch.shiftTpl', { name: blocker.staff_name ?? '', device });
  }
  return t('typeSwitch.mixTpl', { count: blocker.other_outlets });
}

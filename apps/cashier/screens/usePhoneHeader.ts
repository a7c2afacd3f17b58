/*
 * Gathers what the header of the phone shows from the cart, the shift and the guest menu, along
 * with what its taps open. The part about the member and the guests is there for everybody; the
 * line about the shift is added only when a shift is open and this person may see it.
 */
import { shortName } from '@meradin/domain/text/shortName';
import { useCart } from '../cart/cartStore';
import { guestNameOf } from '../cart/guestName';
import { useLocale, useT } from '../i18n/I18nProvider';
import { clockAt } from '../kit/format/clock';
import { openView } from '../shell/currentView';
import type { PhoneMainHeader } from '../shell/phone/PhoneHeader';
import { useMaySeeShift } from '../shift/running/shiftViewCaps';
import { useShift } from '../shift/ShiftContext';
import { shiftChipLabel } from '../shift/sharedShift';
import { useGuestMenu } from '../tableMode/guestMenu/guestMenu';
import { dismissMenuCoach, menuChipAnchor } from '../tableMode/guestMenu/MenuCoach';
import { openSheet } from '../till/sheets';

/**
 * Outside the hook, so it stays the same function across renders.
 */
const chooseMember = () => openSheet({ kind: 'member' });
const showShift = () => openView('shift');

/** Whose shift this is, and whom the order is for. */
export function usePhoneHeader(): Partial<PhoneMainHeader> {
  const t = useT();
  const locale = useLocale();
  const { shift } = useShift();
  const maySeeShift = useMaySeeShift();
  // An empty customer name also gives way to the guest's.
  const memberName = useCart((cart) => cart.customer?.name || guestNameOf(cart));
  const { onPress: showGuests } = useGuestMenu();
  // Stays empty when the guest menu has nothing to open, so the header gets no handler for it.
  const onShowGuests =
    showGuests &&
    (() => {
      dismissMenuCoach();
      showGuests();
    });
  const header = { onMember: chooseMember, memberName, onShowGuests, onGuestsPlace: menuChipAnchor.set };
  if (!shift || !maySeeShift) return header;
  // The first name leaves room for the rest.
  const name = shortName(shift.cashier_name ?? '') || t('shift.takeover.unknownCashier');
  // The label is made with the shortened name; where there is none, the name and the time of
  // opening stand in.
  const shiftLine =
    shiftChipLabel({ ...shift, cashier_name: name }, t) ??
    t('phone.header.shiftTpl', { name, time: clockAt(shift.opened_at, locale) });
  return { ...header, onOpenShift: showShift, shiftLine };
}

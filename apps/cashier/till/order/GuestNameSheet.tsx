/*
 * Edits the guest's name and, where sales platforms are on offer, the platform and its order. Both
 * are kept as local drafts, so closing the sheet without saving leaves the cart as it was. Saving
 * hands the name to changeGuest, then takes one of two paths, depending on whether the cart
 * already belongs to a bill.
 */
import { SALES_PLATFORMS } from '@meradin/domain/outlet/salesPlatforms';
import { type ReactNode, useState } from 'react';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useChangeGuest } from '../../bills/useChangeGuest';
import { changeCart, getCart, useCart } from '../../cart/cartStore';
import { changeOrder } from '../../cart/changeOrder';
import { useT } from '../../i18n/I18nProvider';
import { TextField } from '../../kit/form/TextField';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { normalizeCustomerName, ORDER_CUSTOMER_NAME_MAX } from '../../order/customerName';
import { NO_PLATFORM_ORDER } from '../../order/salesPlatform';
import { matchAppTotal } from '../discount/matchAppTotal';
import { closeSheet } from '../sheets';
import { contextChipText } from './contextChipText';
import { type PlatformDraft, PlatformFields } from './PlatformFields';

/** The name that is called out. It stands on ticket and receipt. */
export function GuestNameSheet({ above }: { above?: ReactNode }) {
  const t = useT();
  const outlet = useTillOutlet();
  const changeGuest = useChangeGuest();
  const label = contextChipText(
    useCart((cart) => cart),
    t,
  ).label;
  const isOnBill = useCart((cart) => cart.orderId !== null);
  // Read from the cart once, when the sheet opens; later changes to the cart don't overwrite what
  // is being typed.
  const [draft, setDraft] = useState<PlatformDraft>(() => {
    const { platform, platformOrder } = getCart();
    return { platform, order: platformOrder };
  });
  // The drafted platform is offered even if the outlet doesn't list it, so that the present choice
  // can be seen.
  const platforms = SALES_PLATFORMS.filter(
    (each) => each === draft.platform || outlet?.sales_platforms?.includes(each),
  );
  const [name, setName] = useState(useCart((cart) => cart.customerName));
  const save = () => {
    const { platform, order } = draft;
    // A name that normalizes to nothing is saved as empty text. The platform's order goes along
    // only for a bill that has a platform.
    changeGuest({
      customerName: normalizeCustomerName(name) ?? '',
      ...(isOnBill && platform && { platformOrder: order }),
    });
    // On a bill the platform itself isn't written here. Otherwise platform and order change
    // together, and without a platform the order is reset.
    if (isOnBill) changeCart(matchAppTotal);
    else changeOrder((cart) => ({ ...cart, platform, platformOrder: platform ? order : NO_PLATFORM_ORDER }));
    closeSheet();
  };
  // The name field takes the focus only when there is no platform to choose first.
  return (
    <ButtonSheet
      title={platforms.length > 0 ? t('orderType.takeaway') : label}
      onClose={closeSheet}
      label={t('common.save')}
      onPress={save}
    >
      {above}
      {platforms.length > 0 && (
        <PlatformFields draft={draft} offered={platforms} isOnBill={isOnBill} onChange={setDraft} />
      )}
      <TextField
        autoFocus={platforms.length === 0}
        size="lg"
        value={name}
        onChangeText={setName}
        onSubmitEditing={save}
        maxLength={ORDER_CUSTOMER_NAME_MAX}
        autoCapitalize="words"
        placeholder={label}
        accessibilityLabel={label}
      />
    </ButtonSheet>
  );
}

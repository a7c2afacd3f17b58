import { type ReactNode, useState } from 'react';
import { useChangeGuest } from '../../bills/useChangeGuest';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { TextField } from '../../kit/form/TextField';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { normalizeCustomerName, ORDER_CUSTOMER_NAME_MAX } from '../../order/customerName';
import { closeSheet } from '../sheets';
import { contextChipText } from './contextChipText';

/** The name that is called out. It stands on ticket and receipt. */
export function GuestNameSheet({ above }: { above?: ReactNode }) {
  const t = useT();
  const changeGuest = useChangeGuest();
  const label = contextChipText(
    useCart((cart) => cart),
    t,
  ).label;
  const [name, setName] = useState(useCart((cart) => cart.customerName));
  const save = () => {
    changeGuest({ customerName: normalizeCustomerName(name) ?? '' });
    closeSheet();
  };
  return (
    <ModalSheet
      open
      title={label}
      avoidKeyboard
      onClose={closeSheet}
      footer={<PrimaryCta label={t('common.save')} onPress={save} style={{ flex: 1 }} />}
    >
      {above}
      <TextField
        autoFocus
        size="lg"
        value={name}
        onChangeText={setName}
        onSubmitEditing={save}
        maxLength={ORDER_CUSTOMER_NAME_MAX}
        autoCapitalize="words"
        accessibilityLabel={label}
      />
    </ModalSheet>
  );
}

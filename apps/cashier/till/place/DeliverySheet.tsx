/*
 * Collects the details of a delivery in a draft of its own and writes them to the cart's guest
 * only when the sheet is kept. With `goOn` the sheet is a step on the way to paying: the button
 * waits until nothing is missing, and closing keeps what was typed. Without it, incomplete details
 * may be saved and closing drops the draft. The driver is stored as the order's customer name,
 * while the recipient belongs to the delivery details.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useChangeGuest } from '../../bills/useChangeGuest';
import type { Cart } from '../../cart/cart';
import { getCart, useCart } from '../../cart/cartStore';
import { goingHome } from '../../cart/visitParts';
import { useT } from '../../i18n/I18nProvider';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { PadAmountTile } from '../../kit/pad/PadAmountTile';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { normalizeCustomerName, ORDER_CUSTOMER_NAME_MAX } from '../../order/customerName';
import {
  type DeliveryDetails,
  type DeliveryErrors,
  deliveryDetailsErrors,
} from '../../order/deliveryDetails';
import { closeSheet } from '../sheets';

/** Who gets it, where, what bringing it costs, and who drives. Some of it has to be known only before `goOn`. */
export function DeliverySheet({ above, goOn }: { above?: ReactNode; goOn?: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const changeGuest = useChangeGuest();
  // For a delivery the cart's `customerName` holds the driver, so this field must not be filled
  // with the recipient.
  const [driver, setDriver] = useState(() => getCart().customerName);
  // Read once, when the sheet opens: later changes to the cart don't reach the draft. A recipient
  // or phone already in the delivery wins over the member's, and an empty one falls back to it.
  const [details, setDetails] = useState(() => toMember(getCart()));
  // Starts true, so a wrong number that was stored earlier is pointed out at once. It is false
  // only while somebody types, as every number is wrong until it is complete.
  const [isPhoneDone, setPhoneDone] = useState(true);
  // Nobody would be asked for what bringing an order ahead costs.
  const hasFee = useCart(({ order }) => order.length === 0 || goingHome(order).length > 0);
  // Builds on the details of the current render, so two fields set within one event would leave
  // only the second change.
  const set = (field: keyof DeliveryDetails) => (text: string) => setDetails({ ...details, [field]: text });
  const isWrongNumber = isPhoneDone && deliveryDetailsErrors(details).phone === 'invalid';
  // Driver and details go in one change. A name that normalizes to null is stored as an empty
  // string.
  const keep = () => {
    changeGuest({ customerName: normalizeCustomerName(driver) ?? '', delivery: details });
    closeSheet();
  };
  // The details are stored and this sheet is closed before `goOn` runs. The other way round,
  // `goOn` would find the old details, and a sheet that it opens would be closed again.
  const save = () => {
    keep();
    goOn?.();
  };
  // Lists every field with an error, so a phone number that is filled in but invalid also counts
  // and holds up `goOn`.
  const missing = Object.keys(deliveryDetailsErrors(details)) as (keyof DeliveryErrors)[];
  return (
    <ButtonSheet
      title={t('orderType.delivery')}
      // Somebody has to ask for what is missing, and comes back.
      onClose={goOn ? keep : closeSheet}
      label={t(goOn ? 'shop.deliveryPay' : 'common.save')}
      disabled={goOn && missing.length > 0}
      onPress={save}
    >
      {above}
      <View style={styles.fields}>
        <TextField
          autoFocus
          purpose="personName"
          prefixIcon={I.User}
          value={details.recipient}
          onChangeText={set('recipient')}
          maxLength={200}
          placeholder={t('delivery.recipient')}
          accessibilityLabel={t('delivery.recipient')}
        />
        <TextField
          prefixIcon={I.Phone}
          keyboardType="phone-pad"
          value={details.phone}
          onChangeText={(text) => {
            // Typing takes the hint away, and leaving the field judges the number again.
            setPhoneDone(false);
            set('phone')(text);
          }}
          onBlur={() => setPhoneDone(true)}
          maxLength={60}
          placeholder={t('delivery.phone')}
          accessibilityLabel={t('delivery.phone')}
        />
        {isWrongNumber && (
          <Text role="alert" style={[styles.hint, { color: theme.tonesGold.fg }]}>
            {t('delivery.phoneInvalid')}
          </Text>
        )}
        <TextField
          purpose="address"
          prefixIcon={I.Pin}
          value={details.address}
          onChangeText={set('address')}
          maxLength={1000}
          placeholder={t('delivery.address')}
          accessibilityLabel={t('delivery.address')}
        />
        {goOn && missing.length > 0 && (
          <SubText style={styles.hint}>
            {t('shop.deliveryMissingTpl', {
              list: missing.map((field) => t(`delivery.${field}`)).join(', '),
            })}
          </SubText>
        )}
        <View style={styles.pair}>
          {hasFee && (
            <View style={styles.half}>
              <PadAmountTile
                value={details.fee}
                onChange={set('fee')}
                title={t('totals.delivery')}
                placeholder={t('totals.delivery')}
                placeholderPlain
                clearLabel={t('delivery.noFee')}
              />
            </View>
          )}
          <View style={styles.half}>
            <TextField
              purpose="personName"
              prefixIcon={I.Bike}
              value={driver}
              onChangeText={setDriver}
              maxLength={ORDER_CUSTOMER_NAME_MAX}
              placeholder={t('topbar.driver')}
              accessibilityLabel={t('topbar.driver')}
            />
          </View>
        </View>
      </View>
    </ButtonSheet>
  );
}

/** A member is known already. */
const toMember = ({ customer, delivery }: Cart): DeliveryDetails => ({
  ...delivery,
  recipient: delivery.recipient || (customer?.name ?? ''),
  phone: delivery.phone || (customer?.phone ?? ''),
});

const styles = StyleSheet.create({
  fields: { gap: 10 },
  hint: { paddingHorizontal: 14, fontSize: 13, lineHeight: 18, fontWeight: '500' },
  pair: { flexDirection: 'row', gap: 10 },
  half: { flex: 1 },
});

import { useSyncExternalStore } from 'react';
import { View } from 'react-native';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { kasirRentalTimeRows, type RentalTimeRow } from '../../rental/bill/playing';
import { getRentalVersion, subscribeRental } from '../../rental/session/rentalStore';
import { ChoiceRow } from '../../rental/unit/ChoiceRow';
import { openUnit } from '../order/openUnit';
import { useManualDiscount, useOffersSomethingOn } from './useManualDiscount';

/** Whose time something can be taken off by whoever works here: an offer, or what they like. */
export function useReducibleUnits(): RentalTimeRow[] {
  useSyncExternalStore(subscribeRental, getRentalVersion);
  const rows = kasirRentalTimeRows(useCart(({ orderId }) => orderId));
  const hasOffers = useOffersSomethingOn('rental_time');
  const { isOffered } = useManualDiscount();
  return isOffered || hasOffers ? rows : [];
}

/** A discount of the order is for what guests eat and drink; that on their time is given at their unit. */
export function TimeOfUnits() {
  const t = useT();
  const units = useReducibleUnits();
  if (units.length === 0) return null;
  return (
    <View style={{ gap: 8 }}>
      {units.map(({ sessionId, tableId, unitLabel, amount }) => (
        <ChoiceRow
          key={sessionId}
          testID={`discount-time-${unitLabel}`}
          icon={I.Clock}
          title={t('rental.line.discountTpl', { code: unitLabel })}
          value={amount > 0 ? fmtNum(amount) : undefined}
          onPress={() => openUnit(tableId, 'discount')}
        />
      ))}
    </View>
  );
}

import { useSyncExternalStore } from 'react';
import { View } from 'react-native';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { reducibleOnBill } from '../../rental/bill/playing';
import { getRentalVersion, subscribeRental } from '../../rental/session/rentalStore';
import { unitCodeOf } from '../../rental/session/unitCode';
import { ChoiceRow } from '../../rental/unit/ChoiceRow';
import { openUnit } from '../order/openUnit';

export function useReducibleUnits(): RentalSession[] {
  useSyncExternalStore(subscribeRental, getRentalVersion, getRentalVersion);
  return reducibleOnBill(useCart(({ orderId }) => orderId));
}

/** A discount of the order is for what guests eat and drink; that on their time is given at their unit. */
export function TimeOfUnits() {
  const t = useT();
  const units = useReducibleUnits();
  if (units.length === 0) return null;
  return (
    <View style={{ gap: 8 }}>
      {units.map(({ id, table_id }) => (
        <ChoiceRow
          key={id}
          testID={`discount-time-${unitCodeOf(table_id)}`}
          icon={I.Clock}
          title={t('rental.line.discountTpl', { code: unitCodeOf(table_id) })}
          onPress={() => openUnit(table_id, 'discount')}
        />
      ))}
    </View>
  );
}

/*
 * Shows the suppliers as a row of chips of which one at most is active, and behind them the chips
 * that change the chosen one, add another and, for an order, set the expected day. The choice is
 * kept outside the component and read through a hook, so a press only writes to it and the strip
 * follows. Pressing the active chip again clears the choice.
 */
import { useEffect } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { FilterChip } from '../../kit/controls/FilterChip';
import { ChipStrip } from './ChipStrip';
import { DayChip } from './DayChip';
import { type Delivery, expectOn } from './deliveries';
import { NewSupplierChip } from './NewSupplierChip';
import { chooseSupplier, recallSupplier, useReceiveSupplier } from './receiveSupplier';
import { SupplierChangeChip } from './SupplierChangeChip';
import { useSuppliers } from './useOpenOrders';

/** Who has brought it; the next delivery begins with the same. */
export function SupplierStrip({ delivery, isOrder }: { delivery: Delivery; isOrder: boolean }) {
  const t = useT();
  const suppliers = useSuppliers().filter(({ archived_at }) => !archived_at);
  const chosen = useReceiveSupplier();
  // Also undefined where the chosen one is archived; then there is nothing to change and no chip
  // for it.
  const supplier = suppliers.find(({ id }) => id === chosen);
  // The void keeps the result from React, which takes what an effect returns for its cleanup.
  useEffect(() => void recallSupplier(), []);
  return (
    <ChipStrip label={t(isOrder ? 'order.to' : 'receive.supplier')}>
      {suppliers.map(({ id, name }) => (
        <FilterChip
          key={id}
          label={name}
          active={id === chosen}
          onPress={() => chooseSupplier(id === chosen ? null : id)}
        />
      ))}
      {supplier && <SupplierChangeChip key={supplier.id} supplier={supplier} />}
      <NewSupplierChip />
      {isOrder && (
        <DayChip
          title={t('order.expected')}
          sayKey="order.expectedTpl"
          day={delivery.expected}
          disabled={delivery.isUnsure === true}
          onPick={expectOn}
        />
      )}
    </ChipStrip>
  );
}

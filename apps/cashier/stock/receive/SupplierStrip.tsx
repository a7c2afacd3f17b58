import { useEffect } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { FilterChip } from '../../kit/controls/FilterChip';
import { useStore } from '../../platform/createStore';
import { ChipStrip } from './ChipStrip';
import { chooseSupplier, recallSupplier, receiveSupplier } from './receiveSupplier';
import { useSuppliers } from './useOpenOrders';

/** Who has brought it; the next delivery begins with the same. */
export function SupplierStrip() {
  const t = useT();
  const suppliers = useSuppliers();
  const chosen = useStore(receiveSupplier);
  useEffect(() => void recallSupplier(), []);
  if (suppliers.length === 0) return null;
  return (
    <ChipStrip label={t('receive.supplier')}>
      {suppliers.map(({ id, name }) => (
        <FilterChip
          key={id}
          label={name}
          active={id === chosen}
          onPress={() => chooseSupplier(id === chosen ? null : id)}
        />
      ))}
    </ChipStrip>
  );
}

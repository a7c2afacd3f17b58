import { lineGross } from '@meradin/domain/bill/billLine';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { addItem } from '../../cart/addItem';
import { useCart } from '../../cart/cartStore';
import { unitPrice } from '../../cart/newLine';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { weighedUnitOf } from '../../order/weighedUnitOf';
import { closeSheet } from '../sheets';

const MAX_WEIGHT = 5000;
const weightOf = (text: string) => Number(text.replace(',', '.')) || 0;

/** Asks what it weighs, and shows what that costs. */
export function WeightSheet({ item, name }: { item: CatalogItem; name: string }) {
  const t = useT();
  const orderType = useCart((cart) => cart.orderType);
  const platform = useCart((cart) => cart.platform);
  const price = unitPrice(item, { orderType, platform });
  const unit = weighedUnitOf(item) ?? '';
  return (
    <PadEntrySheet
      open
      mode="decimal"
      max={MAX_WEIGHT}
      unit={unit}
      title={name}
      subtitle={t('till.perUnitTpl', { price: fmtIDR(price), unit })}
      liveLine={(text) => fmtIDR(lineGross({ id: '', price, qty: weightOf(text) }))}
      primaryLabel={t('customization.add')}
      onClose={closeSheet}
      onSubmit={(text) => {
        addItem(item, { qty: weightOf(text) });
        closeSheet();
      }}
    />
  );
}

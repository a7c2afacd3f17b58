import type { Outlet } from '@meradin/wire/outlet/outlets';
import { getCatalog } from '../../../catalog/useCatalog';
import type { Translate } from '../../../i18n/translate';
import type { CartLine } from '../../../order/cartLine';

const line = (id: string, name: string, en: string, zh: string, qty: number, price: number): CartLine => ({
  id,
  itemId: id,
  name,
  nameLocalized: { 'id-ID': name, 'en-US': en, 'zh-CN': zh },
  qty,
  price,
});

/** These are sold with questions of their own. */
const NOT_ALONE = ['bundle', 'paket', 'member'];

/** What somebody might buy there: shops and services recognise their own, cafés see the same sum as everywhere else. */
export function sampleLines({ vertical }: Pick<Outlet, 'vertical'>, t: Translate): CartLine[] {
  if (vertical === 'fnb') {
    return [
      line('1', t('receiptSettings.sampleCoffee'), 'Iced milk coffee', '冰奶咖啡', 2, 24_000),
      line('2', t('receiptSettings.sampleBread'), 'Croissant', '牛角面包', 1, 28_000),
    ];
  }
  const { products, knownItemsById } = getCatalog();
  const own = products.filter(({ price, kind }) => price > 0 && !NOT_ALONE.includes(kind)).slice(0, 2);
  if (own.length === 0) return [line('1', t('receiptSettings.sampleItem'), 'Item', '商品', 1, 50_000)];
  return own.map(({ id, name, price, weightUnitLabel: qtyUnitLabel }) => ({
    id,
    itemId: id,
    name,
    nameLocalized: knownItemsById.get(id)?.name_localized,
    qty: 1,
    price,
    qtyUnitLabel,
  }));
}

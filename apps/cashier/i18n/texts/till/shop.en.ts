import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './shop.id';

export const texts: SameKeys<typeof indonesian> = {
  'order.itemCountOneTplRetail': '{n} item',
  'order.itemCountTplRetail': '{n} items',
  'shop.sizesTpl': '{n} sizes',
  'shop.minTpl': 'min. {n}',
  'parkedOrders.search': 'Number or customer',
  'shop.parkedTpl': 'Held as number {n}',
  'lineRow.typeA11yTpl': 'Type the quantity, now {n}',
  'shop.nextCustomer': 'Next customer',
  'shop.tierTpl': '{price} each from {n} on',
  'shop.wholesaleTpl': '{price} wholesale price',
  'shop.savedTpl': 'saves {amount}',
  'shop.park': 'Hold',
  'shop.deliveryPay': 'Save & pay',
  'shop.deliveryMissingTpl': 'Still missing: {list}',
  'till.searchRetail': 'Scan or search',
  'till.notFoundTplRetail': 'Nothing found for “{query}”',
  'till.emptyMenuRetail': 'Nothing here yet',
  'order.emptyRetail': 'Scan an item, or tap it in the list',
  'order.clearRetail': 'Clear the cart',
  'order.clearedRetail': 'Cart cleared',
  'order.showRetail': 'Show the cart',
};

/*
 * Works out what one product's tile has to say and hands it to ProductCard inside a cell of the
 * grid. Price and fact depend on the order type and platform, which are read from the cart here,
 * while menu item, category and stock come from the caller. Being memoized, a tile is skipped when
 * its parent redraws with the same props.
 */
import type { StockMap } from '@meradin/domain/stock/stockSnapshot';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCart } from '../../cart/cartStore';
import { lowestPrice } from '../../cart/lowestPrice';
import type { CatalogProduct } from '../../catalog/catalogProduct';
import { useT } from '../../i18n/I18nProvider';
import { fixedStyle } from '../../kit/fixedStyle';
import type { TileKind } from '../../kit/phone/gridLayout';
import { ProductCard } from './ProductCard';
import { tileFact } from './tileFact';
import { tileStockOf } from './tileStock';

/**
 * Each cell pads by half of it, so two neighbours make 4 + 4 = 8.
 */
export const GAP = 8;

/** The place of a tile in the grid. */
export const cellStyle = (columns: number) => [
  styles.cell,
  fixedStyle({ width: `${100 / columns}%` as const }),
];

/** A product as its tile shows it now. A change of the menu draws only the tiles of what has changed. */
export const GridTile = memo(function GridTile(props: {
  product: CatalogProduct;
  /**
   * Without it the tile falls back on the product's own price and has no fact.
   */
  item?: CatalogItem;
  category?: string;
  stock?: StockMap;
  columns: number;
  kind: TileKind;
  isList: boolean;
  hidesPrice: boolean;
  /**
   * Gets the product as an argument, so one stable function can serve many tiles without defeating
   * the memo.
   */
  onPress: (product: CatalogProduct) => void;
  onLongPress: (product: CatalogProduct) => void;
}) {
  const { product, item } = props;
  const t = useT();
  // Read as two single values, so the rest of the cart doesn't enter into the tile here.
  const orderType = useCart((cart) => cart.orderType);
  const platform = useCart((cart) => cart.platform);
  return (
    <View style={cellStyle(props.columns)}>
      <ProductCard
        product={product}
        category={props.category}
        price={item ? lowestPrice(item, { orderType, platform }) : product.price}
        // What can't be sold says so in any case.
        {...tileStockOf(product, props.stock?.get(product.id))}
        cutOut={item?.image_ground !== undefined}
        kind={props.kind}
        hidesPrice={props.hidesPrice}
        fact={item && props.isList ? tileFact(item, { orderType, platform }, t) : ''}
        onPress={props.onPress}
        onLongPress={props.onLongPress}
      />
    </View>
  );
});

const styles = StyleSheet.create({ cell: { padding: GAP / 2 } });

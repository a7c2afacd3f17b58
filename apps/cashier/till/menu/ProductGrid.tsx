import { memo, useCallback, useDeferredValue, useLayoutEffect, useMemo, useRef } from 'react';
import {
  FlatList,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native';
import { useCart } from '../../cart/cartStore';
import { lowestPrice } from '../../cart/lowestPrice';
import type { CatalogProduct } from '../../catalog/catalogProduct';
import { whenCatalogIsRead } from '../../catalog/catalogStore';
import { hasPhotosIn } from '../../catalog/firstTiles';
import { isProductTempOut } from '../../catalog/tempOut/tempOutLongPress';
import { useTempOutSheet } from '../../catalog/tempOut/useTempOutSheet';
import type { useTiles } from '../../catalog/useCatalog';
import { useT } from '../../i18n/I18nProvider';
import { fixedStyle } from '../../kit/fixedStyle';
import { gridLayoutFor, lineLayoutFor, TILE_HEIGHT } from '../../kit/phone/gridLayout';
import { useArrowKeys } from '../../platform/arrowKeys';
import { useCan } from '../../session/permissions/useCan';
import { ManualItemCard } from '../openItem/ManualItemCard';
import { AddMenuCard } from './AddMenuCard';
import { EmptyGrid } from './EmptyGrid';
import { ProductCard } from './ProductCard';
import type { useSellFilter } from './sellFilter';
import { lowTileFact, tileFact } from './tileFact';
import { useTileLayout, useTilePhotos, useTilePrices, useTileStock } from './tilePrefs';
import { tileStockOf } from './tileStock';
import { useAddToCart } from './useAddToCart';
import { useStock } from './useStock';

const GAP = 8;
/** What stands above the tiles at least. */
const BARS = 120;
/** They stand behind the last product. */
const SPECIAL = { openItem: ManualItemCard, addMenu: AddMenuCard };
type Tile = CatalogProduct | keyof typeof SPECIAL;
const keyOf = (tile: Tile) => (typeof tile === 'string' ? tile : tile.id);

/** Draws the rows near the window only, so a menu may have any length. */
export const ProductGrid = memo(function ProductGrid(props: {
  menu: ReturnType<typeof useTiles>;
  /** Those of the menu that are shown. */
  products: readonly CatalogProduct[];
  /** What they were chosen by. */
  filter: ReturnType<typeof useSellFilter>;
  width: number;
  /** Below the last tile. */
  endRoom: number;
}) {
  const { menu, products, filter, width, endRoom } = props;
  const { itemsById, products: everything, categoryById } = menu;
  const hasPhotos = useMemo(() => menu.hasPhotos ?? hasPhotosIn(everything), [menu.hasPhotos, everything]);
  const [layout] = useTileLayout();
  const [showsPhotos] = useTilePhotos();
  const [showsPrice] = useTilePrices();
  const [showsStock] = useTileStock();
  const isList = layout === 'list';
  const { columns, kind } = useMemo(
    () => (isList ? lineLayoutFor : gridLayoutFor)(width - 2 * GAP, hasPhotos && showsPhotos),
    [width, hasPhotos, showsPhotos, isList],
  );
  const t = useT();
  const add = useAddToCart();
  const { onLongPress, onTapUnavailable, sheet } = useTempOutSheet();
  const tap = useCallback(
    (product: CatalogProduct) =>
      whenCatalogIsRead(() => (isProductTempOut(product) ? onTapUnavailable : add)(product)),
    [onTapUnavailable, add],
  );
  const hold = useCallback(
    (product: CatalogProduct) => whenCatalogIsRead(() => onLongPress(product)),
    [onLongPress],
  );
  const stock = useStock();
  const orderType = useCart((cart) => cart.orderType);
  const platform = useCart((cart) => cart.platform);
  const renderItem = useCallback(
    ({ item: product }: { item: Tile }) => {
      const cell = [styles.cell, fixedStyle({ width: `${100 / columns}%` as const })];
      if (typeof product === 'string') {
        const Special = SPECIAL[product];
        return (
          <View style={cell}>
            <Special kind={kind} />
          </View>
        );
      }
      const item = itemsById.get(product.id);
      const priced = { orderType, platform };
      const fact = item && (isList ? lowTileFact(item, priced, t) : tileFact(item, t));
      return (
        <View style={cell}>
          <ProductCard
            product={product}
            category={categoryById.get(product.id)}
            price={item ? lowestPrice(item, priced) : product.price}
            // What can't be sold says so in any case.
            {...tileStockOf(product, showsStock ? stock.get(product.id) : undefined)}
            cutOut={item?.image_ground !== undefined}
            kind={kind}
            hidesPrice={!showsPrice}
            fact={fact ?? ''}
            onPress={tap}
            onLongPress={hold}
          />
        </View>
      );
    },
    [
      columns,
      kind,
      isList,
      showsPrice,
      showsStock,
      tap,
      hold,
      itemsById,
      categoryById,
      stock,
      orderType,
      platform,
      t,
    ],
  );
  const rowHeight = TILE_HEIGHT[kind] + GAP;
  const rowsInSight = Math.ceil((useWindowDimensions().height - BARS) / rowHeight);
  // What a search finds shows as soon as it fills the screen; the rest comes right behind it.
  const isDrawn = useDeferredValue(filter) === filter;
  const inSight = rowsInSight * columns;
  const shown = isDrawn || products.length <= inSight ? products : products.slice(0, inSight);
  const isAll = shown === products && menu.status === 'ok';
  const keepsMenu = useCan('menu.item.edit');
  const tiles = useMemo<Tile[]>(() => {
    if (!shown.length || !isAll) return [...shown];
    return keepsMenu ? [...shown, 'openItem', 'addMenu'] : [...shown, 'openItem'];
  }, [shown, isAll, keepsMenu]);
  const list = useRef<FlatList<Tile>>(null);
  useArrowKeys(list);
  const scrolledBy = useRef(0);
  const noteScroll = useCallback(({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    scrolledBy.current = nativeEvent.contentOffset.y;
  }, []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another search begins at the top.
  useLayoutEffect(() => {
    if (scrolledBy.current > 0) list.current?.scrollToOffset({ offset: 0, animated: false });
  }, [filter]);
  const getItemLayout = useCallback(
    (_: unknown, index: number) => ({ length: rowHeight, offset: rowHeight * index, index }),
    [rowHeight],
  );
  const content = useMemo(() => [styles.content, { paddingBottom: GAP / 2 + endRoom }], [endRoom]);
  const empty = useMemo(
    () => <EmptyGrid columns={columns} rows={rowsInSight} tileHeight={TILE_HEIGHT[kind]} gap={GAP} />,
    [columns, rowsInSight, kind],
  );
  return (
    <>
      <FlatList
        key={`${kind}${columns}`}
        ref={list}
        onScroll={noteScroll}
        data={tiles}
        numColumns={columns}
        keyExtractor={keyOf}
        renderItem={renderItem}
        getItemLayout={getItemLayout}
        initialNumToRender={rowsInSight}
        maxToRenderPerBatch={4}
        windowSize={5}
        keyboardShouldPersistTaps="handled"
        ListEmptyComponent={empty}
        style={styles.list}
        contentContainerStyle={content}
      />
      {sheet}
    </>
  );
});

const styles = StyleSheet.create({
  list: { flex: 1 },
  content: { paddingHorizontal: GAP / 2 },
  cell: { padding: GAP / 2 },
});

import { useCallback, useMemo } from 'react';
import { FlatList, StyleSheet, useWindowDimensions, View } from 'react-native';
import type { CatalogProduct } from '../../catalog/catalogProduct';
import { whenCatalogIsRead } from '../../catalog/catalogStore';
import { hasPhotosIn } from '../../catalog/firstTiles';
import { isProductTempOut } from '../../catalog/tempOut/tempOutLongPress';
import { useTempOutSheet } from '../../catalog/tempOut/useTempOutSheet';
import { useTiles } from '../../catalog/useCatalog';
import { gridLayoutFor, lineLayoutFor, TILE_HEIGHT } from '../../kit/phone/gridLayout';
import { OpenItemTile } from '../openItem/OpenItemTile';
import { EmptyGrid } from './EmptyGrid';
import { cellStyle, GAP, GridTile } from './GridTile';
import { useTileLayout, useTilePhotos, useTilePrices, useTileStock } from './tilePrefs';
import { useAddToCart } from './useAddToCart';
import { useStock } from './useStock';

/** Stands behind the last product. */
const OPEN_ITEM = 'open item';
type Tile = CatalogProduct | typeof OPEN_ITEM;
const keyOf = (tile: Tile) => (tile === OPEN_ITEM ? tile : tile.id);

/** Draws the rows near the window only, so a menu may have any length. */
export function ProductGrid(props: {
  products: readonly CatalogProduct[];
  width: number;
  /** Below the last tile. */
  endRoom: number;
}) {
  const { products, width, endRoom } = props;
  const menu = useTiles();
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
  const renderItem = useCallback(
    ({ item: product }: { item: Tile }) =>
      product === OPEN_ITEM ? (
        <View style={cellStyle(columns)}>
          <OpenItemTile kind={kind} />
        </View>
      ) : (
        <GridTile
          product={product}
          item={itemsById.get(product.id)}
          category={categoryById.get(product.id)}
          stock={showsStock ? stock : undefined}
          columns={columns}
          kind={kind}
          isList={isList}
          hidesPrice={!showsPrice}
          onPress={tap}
          onLongPress={hold}
        />
      ),
    [columns, kind, isList, showsPrice, showsStock, tap, hold, itemsById, categoryById, stock],
  );
  const isWhole = menu.status === 'ok';
  const tiles = useMemo<Tile[]>(
    () => (products.length && isWhole ? [...products, OPEN_ITEM] : [...products]),
    [products, isWhole],
  );
  const rowHeight = TILE_HEIGHT[kind] + GAP;
  const rowsInSight = Math.ceil(useWindowDimensions().height / rowHeight);
  const getItemLayout = useCallback(
    (_: unknown, index: number) => ({ length: rowHeight, offset: rowHeight * index, index }),
    [rowHeight],
  );
  const empty = useMemo(
    () => <EmptyGrid columns={columns} rows={rowsInSight} tileHeight={TILE_HEIGHT[kind]} gap={GAP} />,
    [columns, rowsInSight, kind],
  );
  return (
    <>
      <FlatList
        key={`${kind}${columns}`}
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
        contentContainerStyle={[styles.content, { paddingBottom: GAP / 2 + endRoom }]}
      />
      {sheet}
    </>
  );
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  content: { paddingHorizontal: GAP / 2 },
});

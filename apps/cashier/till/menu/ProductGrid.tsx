/*
 * Lays the products out in a virtualized list and decides what each place in it shows. Width and
 * preferences give the number of columns and the kind of tile, the kind gives a fixed row height,
 * and that height lets the list find any row without measuring it. One draw function turns a tile
 * into its card. Place calls it either with the list's own tile or, in the top row, with what a
 * search has just found, which FirstRowAhead supplies by context. With no products, EmptyGrid
 * takes over inside the same list.
 */
import {
  memo,
  type ReactElement,
  type ReactNode,
  useCallback,
  useContext,
  useEffect,
  useMemo,
  useRef,
} from 'react';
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
import { Box } from '../../kit/Box';
import { enclosed } from '../../kit/enclosed';
import { fixedStyle } from '../../kit/fixedStyle';
import { gridLayoutFor, lineLayoutFor, TILE_HEIGHT } from '../../kit/phone/gridLayout';
import { useArrowKeys } from '../../platform/arrowKeys';
import { useCan } from '../../session/permissions/useCan';
import { ManualItemCard } from '../openItem/ManualItemCard';
import { AddMenuCard } from './AddMenuCard';
import { EmptyGrid } from './EmptyGrid';
import { FirstRow, FirstRowAhead } from './FirstRowAhead';
import { ProductCard } from './ProductCard';
import type { SellFilter } from './sellFilter';
import { lowTileFact, tileFact } from './tileFact';
import { useTileColumns, useTileLayout, useTilePhotos, useTilePrices, useTileStock } from './tilePrefs';
import { tileStockOf } from './tileStock';
import { useAddToCart } from './useAddToCart';
import { useStock } from './useStock';

const GAP = 8;
/** What stands above the tiles at least. */
const BARS = 120;
/** They stand behind the last product. */
const SPECIAL = { openItem: ManualItemCard, addMenu: AddMenuCard };
/** So long rows that nobody sees yet wait, since whoever searches types on. Whoever scrolls to them has them at once. */
const OUT_OF_SIGHT_MS = 300;
type Products = readonly CatalogProduct[];
/**
 * Products are objects and the special tiles are plain strings, so typeof is enough to tell them
 * apart.
 */
type Tile = CatalogProduct | keyof typeof SPECIAL;
/** A place keeps its tile when it shows something else: to change one takes far less than to make one. */
const keyOf = (_: Tile, place: number) => `${place}`;

/** Draws the rows near the window only, so a menu may have any length. */
export const ProductGrid = memo(function ProductGrid(props: {
  menu: ReturnType<typeof useTiles>;
  /** Those of the menu that are shown. */
  products: Products;
  /** What they were chosen by. */
  filter: SellFilter;
  /**
   * This and follow are dependencies of effects and memos in FirstRowAhead, so they should keep
   * their identity between draws.
   */
  choose: (by: SellFilter, most: number) => Products;
  follow: (typed: SellFilter) => void;
  width: number;
  /** Scrolls with the tiles. */
  above: ReactElement | null;
  /** Below the last tile. */
  endRoom: number;
}) {
  const { menu, products, filter, width, endRoom } = props;
  const { itemsById, products: everything, categoryById } = menu;
  // If the menu doesn't say, the whole menu is searched for photos, not just the products shown.
  // Otherwise typing a search could change the layout.
  const hasPhotos = useMemo(() => menu.hasPhotos ?? hasPhotosIn(everything), [menu.hasPhotos, everything]);
  const [layout] = useTileLayout();
  const [chosenColumns] = useTileColumns();
  const [showsPhotos] = useTilePhotos();
  const [showsPrice] = useTilePrices();
  const [showsStock] = useTileStock();
  const isList = layout === 'list';
  // The content and the outer cells each pad by 4 on both sides, 16 in all, so a width of 400
  // leaves 384 for tiles. A chosen column count that isn't a number, or is 0, becomes undefined
  // and leaves the choice to gridLayoutFor.
  const { columns, kind } = useMemo(() => {
    const room = width - 2 * GAP;
    if (isList) return lineLayoutFor(room);
    return gridLayoutFor(room, hasPhotos && showsPhotos, Number(chosenColumns) || undefined);
  }, [width, hasPhotos, showsPhotos, isList, chosenColumns]);
  const t = useT();
  const add = useAddToCart();
  const { onLongPress, onTapUnavailable, sheet } = useTempOutSheet();
  // Kept tiles can be on the screen before the menu has been read, so a tap goes through
  // whenCatalogIsRead. Whether the product is out for now is checked inside the callback, not at
  // the moment of the tap.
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
  // Its identity tells the places when to redraw: each of them memoizes its card by tile and by
  // this function. Anything a card depends on must therefore be in the dependency list, or tiles
  // would keep showing old values.
  const draw = useCallback(
    (product: Tile) => {
      if (typeof product === 'string') {
        const Special = SPECIAL[product];
        return <Special kind={kind} />;
      }
      // A product may have no item, and then shows its own price and no fact.
      const item = itemsById.get(product.id);
      const priced = { orderType, platform };
      const fact = item && (isList ? lowTileFact(item, priced, t) : tileFact(item, t));
      return (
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
      );
    },
    [kind, isList, showsPrice, showsStock, tap, hold, itemsById, categoryById, stock, orderType, platform, t],
  );
  // The same for all rows: a tile of 140 makes a row of 148. The cell's height, the row offsets
  // and the rows in sight are all computed from it.
  const rowHeight = TILE_HEIGHT[kind] + GAP;
  // The index counts tiles, not rows, so with 4 columns the places 0 to 3 form the top row.
  const renderItem = useCallback(
    ({ item, index }: { item: Tile; index: number }) => (
      <Box style={[styles.cell, fixedStyle({ width: `${100 / columns}%` as const, height: rowHeight })]}>
        <Place tile={item} isOnTop={index < columns} index={index} draw={draw} />
      </Box>
    ),
    [columns, rowHeight, draw],
  );
  // Rounded up, so a row that is partly visible counts. A window of 800 with rows of 148 gives 680
  // / 148, thus 5 rows for the first draw and for the placeholders.
  const rowsInSight = Math.ceil((useWindowDimensions().height - BARS) / rowHeight);
  const isKnown = menu.status === 'ok';
  const keepsMenu = useCan('menu.item.edit');
  // An empty result has to stay empty, since the list shows its empty component only when it has
  // no data. The special tiles also wait until the menu is known, and the one for adding to the
  // menu needs the right to edit it.
  const tiles = useMemo<Tile[]>(() => {
    if (!products.length || !isKnown) return [...products];
    return keepsMenu ? [...products, 'openItem', 'addMenu'] : [...products, 'openItem'];
  }, [products, isKnown, keepsMenu]);
  const list = useRef<FlatList<Tile>>(null);
  useArrowKeys(list);
  // A ref, so scrolling is noted without redrawing anything.
  const scrolledBy = useRef(0);
  const noteScroll = useCallback(({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    scrolledBy.current = nativeEvent.contentOffset.y;
  }, []);
  // Runs on each change of the search, so it leaves a list alone that is already at the top.
  const goToTop = useCallback(() => {
    if (scrolledBy.current > 0) list.current?.scrollToOffset({ offset: 0, animated: false });
  }, []);
  // A boolean and not the count: going from 0 to 12 products scrolls up, going from 12 to 30
  // doesn't.
  const isFilled = products.length > 0;
  // Whoever scrolled down to what fills an empty menu sees the first of it, not the middle.
  useEffect(() => {
    if (isFilled) goToTop();
  }, [isFilled, goToTop]);
  // The index is that of a row here, because the list groups its tiles by columns. Row 3 at a
  // height of 148 begins at 444.
  const getItemLayout = useCallback(
    (_: unknown, index: number) => ({ length: rowHeight, offset: rowHeight * index, index }),
    [rowHeight],
  );
  const content = useMemo(() => [styles.content, { paddingBottom: GAP / 2 + endRoom }], [endRoom]);
  // Looks at the whole menu, so a search or category without hits doesn't pass for a new business.
  const isNew = itemsById.size === 0;
  const empty = useMemo(() => {
    const places = { columns, rows: rowsInSight, tileHeight: TILE_HEIGHT[kind], gap: GAP };
    return <EmptyGrid {...places} isDrawn={isKnown} isNew={isNew} />;
  }, [columns, rowsInSight, kind, isKnown, isNew]);
  // The key makes a new list when kind or columns change, since FlatList can't change its number
  // of columns while mounted. A new first row reaches the places by context, without new data for
  // the list.
  return (
    <FirstRowAhead
      filter={filter}
      columns={columns}
      places={products.length}
      choose={props.choose}
      follow={props.follow}
      goToTop={goToTop}
    >
      <View style={styles.room}>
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
          windowSize={3}
          updateCellsBatchingPeriod={OUT_OF_SIGHT_MS}
          keyboardShouldPersistTaps="handled"
          ListHeaderComponent={props.above}
          ListEmptyComponent={empty}
          style={styles.list}
          contentContainerStyle={content}
        />
      </View>
      {sheet}
    </FirstRowAhead>
  );
});

/** One of the list, or of the first row that is ahead of it. */
function Place(props: { tile: Tile; isOnTop: boolean; index: number; draw: (tile: Tile) => ReactNode }) {
  const { tile, isOnTop, draw } = props;
  const firstRow = useContext(FirstRow);
  // With fewer hits than columns the remaining places get undefined and stay blank. While there is
  // no first row, the place shows its own tile.
  const shown = isOnTop && firstRow ? firstRow[props.index] : tile;
  const drawn = useMemo(() => shown && draw(shown), [shown, draw]);
  // Nothing stands on the screen twice.
  const isAbove = !isOnTop && firstRow?.some((product) => product === tile);
  return isAbove ? null : drawn;
}

/**
 * Half a gap around the content and half around each cell put the outer tiles 8 from the edge, as
 * far as they are from each other.
 */
const styles = StyleSheet.create({
  room: { flex: 1 },
  list: enclosed,
  content: { paddingHorizontal: GAP / 2 },
  cell: { padding: GAP / 2 },
});

import { type ReactNode, useCallback, useDeferredValue, useEffect, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { itemIdOfCode } from '../../catalog/findScanned';
import { keepFirstTiles } from '../../catalog/firstTiles';
import { ALL_CATEGORY_LABEL } from '../../catalog/projectCatalog';
import { type Catalog, useTiles } from '../../catalog/useCatalog';
import { useIsCramped } from '../../kit/keyboard/useIsCramped';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { emptyTillSlot } from '../../shell/emptyTillSlot';
import { useIsAfterSale } from '../pay/lastSale';
import { ScanMissBand } from '../scan/ScanMissBand';
import { MenuFilter } from './MenuFilter';
import { ProductGrid } from './ProductGrid';
import { BEST_SELLERS, filterSellGrid, getSellFilter, type SellFilter, SOLD_OUT } from './sellFilter';
import { sortTiles, useTileSort } from './tilePrefs';
import { tileStockOf } from './tileStock';
import { asSelection, useBestSellers } from './useBestSellers';
import { useWithoutSoldOut } from './useWithoutSoldOut';

/** What floats over the last tiles of a phone. */
const END_ROOM = { order: 72, paidSale: 264 };

/** Everything that can be ordered, on its tray. */
export function ProductPane(props: {
  startWidth: number;
  /** The search stands above it, and the order's bar floats over it. */
  onPhone?: boolean;
  /** With the search, where there is no room above them. */
  besideCategories?: ReactNode;
}) {
  const theme = useThemeOnly();
  // A changed menu is drawn bit by bit, and taps come in between.
  const catalog = useDeferredValue(useTiles());
  const sellers = useBestSellers(catalog.products);
  const best = asSelection(sellers, catalog.products);
  const [sort] = useTileSort();
  const inOrder = useMemo(
    () => sortTiles(catalog.products, sort, sellers),
    [catalog.products, sort, sellers],
  );
  useKeptForNextStart(catalog, inOrder);
  const onShelf = useWithoutSoldOut(inOrder);
  const off = useMemo(
    () => catalog.products.filter((product) => tileStockOf(product).off),
    [catalog.products],
  );
  const choose = useCallback(
    (by: SellFilter, most?: number) => {
      const { category, query } = by;
      const searches = query.trim() !== '';
      const selection = { [BEST_SELLERS]: best, [SOLD_OUT]: off }[category];
      if (selection?.length && !searches) return selection;
      // A category that got another name hides nothing.
      const known = catalog.cats.includes(category) ? category : ALL_CATEGORY_LABEL;
      // A part of the menu would say of the rest that it isn't there.
      if (catalog.status === 'loading' && (known !== ALL_CATEGORY_LABEL || searches)) return NOTHING;
      // Whoever looks for something by its name wants to know that it is there.
      const menu = { ...catalog, products: searches ? inOrder : onShelf };
      return filterSellGrid(menu, known, query, searches ? itemIdOfCode(query, catalog) : undefined, most);
    },
    [catalog, inOrder, onShelf, best, off],
  );
  const [filter, follow] = useState(getSellFilter);
  const shown = useMemo(() => choose(filter), [choose, filter]);
  const [hasBest, hasOff] = [best.length > 0, off.length > 0];
  const categories = useMemo(() => {
    const [all, ...others] = catalog.cats;
    return [all!, ...(hasBest ? [BEST_SELLERS] : []), ...others, ...(hasOff ? [SOLD_OUT] : [])];
  }, [hasBest, hasOff, catalog.cats]);
  const [width, setWidth] = useState(props.startWidth);
  // It stays until the next order is over: tiles must not move under the finger.
  const isAfterSale = useDeferredValue(useIsAfterSale(props.onPhone === true));
  const { FirstSale } = emptyTillSlot;
  const isCramped = useIsCramped();
  // It scrolls away with the tiles, since a small phone has room for two of them beside it.
  const above = useMemo(
    () => (props.onPhone && !isCramped && FirstSale ? <FirstSale /> : null),
    [props.onPhone, isCramped],
  );
  const isSearchAbove = props.onPhone && !props.besideCategories;
  return (
    <View
      onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}
      style={[styles.tray, { backgroundColor: theme.frameBg }]}
    >
      {!(isSearchAbove && isCramped) && (
        <MenuFilter
          categories={categories}
          soldOut={off.length}
          narrow={width < 640}
          withoutSearch={isSearchAbove}
          end={props.besideCategories}
        />
      )}
      <ScanMissBand narrow={width < 640} />
      <ProductGrid
        menu={catalog}
        products={shown}
        filter={filter}
        choose={choose}
        follow={follow}
        width={width}
        above={above}
        endRoom={props.onPhone ? (isAfterSale ? END_ROOM.paidSale : END_ROOM.order) : 0}
      />
    </View>
  );
}

const KEEP_AFTER_MS = 3000;

/** The next start shows them before it has read anything else. */
function useKeptForNextStart(catalog: Catalog, products: Catalog['products']) {
  useEffect(() => {
    if (catalog.status !== 'ok') return;
    const saving = setTimeout(() => keepFirstTiles(products, catalog), KEEP_AFTER_MS);
    return () => clearTimeout(saving);
  }, [catalog, products]);
}

const NOTHING: Catalog['products'] = [];

const styles = StyleSheet.create({
  tray: {
    flex: 1,
    minWidth: 0,
    paddingTop: 10,
    borderTopLeftRadius: 22,
    borderTopRightRadius: 22,
    overflow: 'hidden',
  },
});

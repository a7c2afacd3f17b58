/*
 * Joins the category filter and the product grid over one tray, and measures the width both of
 * them depend on. The products pass from `useMenu` through the category and query of the sell
 * filter before they reach the grid.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useThemeOnly } from '../kit/theme/useTheme';
import { MenuFilter } from './MenuFilter';
import { MenuGrid } from './MenuGrid';
import { type Menu, useMenu } from './menu';
import { filterMenu, useSellFilter } from './sellFilter';

/** Everything that can be ordered, on its tray. */
export function MenuPane({ startWidth }: { startWidth: number }) {
  const theme = useThemeOnly();
  const menu = useMenu();
  const shown = useShownProducts(menu);
  // `startWidth` serves until the first layout. Measured widths are rounded, so 639.6 counts as
  // 640 and isn't narrow, and tiny shifts that round to the same number cause no new render.
  const [width, setWidth] = useState(startWidth);
  return (
    <View
      onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}
      style={[styles.tray, { backgroundColor: theme.frameBg }]}
    >
      <MenuFilter categories={menu.cats} narrow={width < 640} />
      <MenuGrid products={shown} width={width} />
    </View>
  );
}

function useShownProducts(menu: Menu) {
  const { category, query } = useSellFilter();
  // A category that got another name hides nothing.
  const known = menu.cats.includes(category) ? category : '';
  return useMemo(() => filterMenu(menu, known, query), [menu, known, query]);
}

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

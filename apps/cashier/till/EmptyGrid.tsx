/*
 * Fills the room of the product grid when there are no tiles to show. Until the catalog state is
 * `data`, `LoadFrame` gets that state together with a skeleton and a way to load again. After that
 * a text takes over, which differs for a search without a match and for a menu with nothing to
 * show.
 */
import { StyleSheet, View } from 'react-native';
import { reloadCatalog } from '../catalog/catalogStore';
import { useCatalogState } from '../catalog/useCatalogState';
import { useT } from '../i18n/I18nProvider';
import { LoadFrame } from '../kit/load/LoadFrame';
import { Placeholder, PlaceholderBar } from '../kit/load/Skeleton';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useSellFilter } from './sellFilter';

interface Tiles {
  columns: number;
  rows: number;
  tileHeight: number;
  gap: number;
}

/** What stands where the tiles would be. */
export function EmptyGrid(tiles: Tiles) {
  const t = useT();
  const theme = useThemeOnly();
  // Trimmed, so a search of spaces alone counts as no search.
  const query = useSellFilter().query.trim();
  const state = useCatalogState();
  if (state.kind !== 'data') {
    return (
      <LoadFrame
        testID="menu"
        state={state}
        skeleton={<ComingTiles {...tiles} />}
        onRetry={() => void reloadCatalog()}
        style={{ margin: tiles.gap / 2 }}
      />
    );
  }
  return (
    <Text style={[styles.empty, { color: theme.textMuted }]}>
      {query ? t('till.notFoundTpl', { query }) : t('till.emptyMenu')}
    </Text>
  );
}

/**
 * Draws columns * rows bars: 4 by 3 makes 12, each 25% wide. Every tile has half the gap as
 * padding and the negative margin takes that half back at the outer edge, so a gap of 12 stays 12
 * between tiles and 0 at the sides.
 */
function ComingTiles({ columns, rows, tileHeight, gap }: Tiles) {
  return (
    <Placeholder style={[styles.tiles, { margin: -gap / 2 }]}>
      {Array.from({ length: columns * rows }, (_, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they are all the same
        <View key={at} style={{ width: `${100 / columns}%`, padding: gap / 2 }}>
          <PlaceholderBar height={tileHeight} borderRadius={16} />
        </View>
      ))}
    </Placeholder>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap' },
  empty: { paddingTop: 64, paddingHorizontal: 24, fontSize: 15, lineHeight: 20, textAlign: 'center' },
});

import { StyleSheet, View } from 'react-native';
import { catalogLoad, reloadCatalog } from '../catalog/catalogStore';
import type { CatalogLoad } from '../catalog/stableProjection';
import { useT } from '../i18n/I18nProvider';
import { LoadFrame } from '../kit/load/LoadFrame';
import { type FetchRecord, failedFetch, LOADING_FETCH, okFetch } from '../kit/load/loadState';
import { Placeholder, PlaceholderBar } from '../kit/load/Skeleton';
import { useLoadView } from '../kit/load/useLoadView';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useStore } from '../platform/createStore';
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
  const query = useSellFilter().query.trim();
  const load = useStore(catalogLoad);
  const state = useLoadView(fetchOf(load), load.status === 'ok', true);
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

const OK = okFetch(0);

function fetchOf(load: CatalogLoad): FetchRecord {
  if (load.status === 'loading') return LOADING_FETCH;
  return load.status === 'failed' ? failedFetch(load.error) : OK;
}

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

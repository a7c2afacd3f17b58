/*
 * Lists the packages of the catalog that aren't archived, with a search above them and a button
 * for a new one. The items come from the catalog store, are narrowed to packages and put through
 * menuItems, and are then filtered by what is typed. Pressing a row or the button goes through
 * leaveEditor, which is handed what to open next. When no row is left, Empty tells apart a catalog
 * that isn't there, a search without a match and a shop without packages.
 */
import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { useCallback, useMemo, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { peekCachedRentalConfig } from '../../api/rental/rentalConfig';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { ListSearch } from '../../kit/form/ListSearch';
import { I } from '../../kit/icons/I';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { NothingYet } from '../../kit/notice/NothingYet';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { CONTENT_MAX } from '../../kit/theme/spacing';
import { useStore } from '../../platform/createStore';
import { catalogLists, reloadCatalog } from '../catalogStore';
import { addBundle, editItem, openTab, useOpenId } from '../editor/editorStore';
import { leaveEditor } from '../editor/leaveEditor';
import { matchesSearch, menuItems } from '../menu/menuRows';
import { useCatalog } from '../useCatalog';
import { useCatalogState } from '../useCatalogState';
import { BundleRow } from './BundleRow';

const startNew = () => leaveEditor(addBundle);
const open = (item: CatalogItem) =>
  leaveEditor(() => {
    // The item is put into the editor before a tab is chosen for it. Only what isBundle accepts
    // gets the bundle tab, while the list also holds the kind "paket".
    editItem(item);
    if (isBundle(item)) openTab('bundle');
  });

/** Sessions that are paid ahead are called a package, too. */
export const isPackage = ({ kind }: Pick<CatalogItem, 'kind'>): boolean =>
  kind === 'bundle' || kind === 'paket';

/** All packages, each with its switch. */
export function BundleList() {
  const t = useT();
  const locale = useLocale();
  // Keeps the lists fresh while somebody looks at them.
  useCatalog();
  // Undefined until the catalog has been loaded; the list is then empty and Empty shows the
  // loading state.
  const items = useStore(catalogLists)?.items;
  const openId = useOpenId();
  const [query, setQuery] = useState('');
  const packages = useMemo(
    () =>
      menuItems(
        (items ?? []).filter((item) => isPackage(item) && !item.archived_at),
        locale,
      ),
    [items, locale],
  );
  // Filtered outside the memo, so a keystroke doesn't build and sort out the packages again.
  const shown = packages.filter((item) => matchesSearch(item, query.trim().toLowerCase()));
  // BundleRow is memoized and `open` is the same function throughout, so a change of openId
  // redraws only the row that closes and the one that opens.
  const renderItem = useCallback(
    ({ item }: { item: CatalogItem }) => <BundleRow item={item} isOpen={item.id === openId} onPress={open} />,
    [openId],
  );
  // Both buttons share these, so the testID and the action stay the same whichever of them is
  // shown.
  const add = { testID: 'bundle-create', onPress: startNew, icon: I.Plus };
  return (
    <View style={styles.list}>
      <View style={styles.head}>
        <ListSearch value={query} onChange={setQuery} label={t('bundles.searchList')} />
        {openId !== null ? (
          <GhostButton {...add}>{t('bundles.create')}</GhostButton>
        ) : (
          <PrimaryCta size="md" {...add} label={t('bundles.create')} />
        )}
      </View>
      <FlatList
        data={shown}
        keyExtractor={({ id }) => id}
        renderItem={renderItem}
        initialNumToRender={12}
        windowSize={5}
        keyboardShouldPersistTaps="handled"
        ListEmptyComponent={<Empty isSearched={packages.length > 0} />}
        style={styles.rows}
        contentContainerStyle={styles.rowsEnd}
      />
    </View>
  );
}

/**
 * This is drawn only when no row is shown. If there are packages nonetheless, the search must have
 * hidden them, which is what isSearched says.
 */
function Empty({ isSearched }: { isSearched: boolean }) {
  const t = useT();
  const state = useCatalogState();
  // Owners look for the packages of their units here, too.
  const isRenting = (peekCachedRentalConfig()?.packages.length ?? 0) > 0;
  // Comes before the notices: without a loaded catalog an empty list doesn't mean that the shop
  // has no packages.
  if (state.kind !== 'data') {
    return (
      <LoadFrame
        testID="bundles"
        state={state}
        skeleton={<SkeletonRows rows={5} height={64} />}
        onRetry={() => void reloadCatalog()}
      />
    );
  }
  return (
    <NothingYet
      icon={isSearched ? I.Search : I.Gift}
      title={t(isSearched ? 'bundles.listNone' : 'bundles.listEmpty')}
      hint={isSearched ? undefined : t(isRenting ? 'bundles.listEmptyRental' : 'bundles.listEmptyHint')}
    />
  );
}

const styles = StyleSheet.create({
  list: { flex: 1, width: '100%', maxWidth: CONTENT_MAX, paddingTop: 12 },
  head: { flexDirection: 'row', gap: 8, paddingHorizontal: 16, marginBottom: 12 },
  rows: { flex: 1 },
  rowsEnd: { paddingHorizontal: 16, paddingBottom: 16 },
});

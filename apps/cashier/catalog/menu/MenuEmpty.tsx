/*
 * Fills the place of the menu's rows when there are none to draw. As long as the catalog has no
 * data, it hands the state to a frame with a skeleton and a way to retry. After that it picks its
 * words by the reason for the emptiness: a search, a filter, or a menu without items.
 */
import { StyleSheet, View } from 'react-native';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { MutedText, Text } from '../../kit/text/Text';
import { reloadCatalog } from '../catalogStore';
import { useEditorText } from '../editor/useEditorText';
import { StarterMenuButton } from '../starterMenu/StarterMenuButton';
import { useCatalogState } from '../useCatalogState';

/** What stands where the rows would be. */
export function MenuEmpty(props: { search: string; isFiltered: boolean; onCreate: () => void }) {
  const t = useEditorText();
  const state = useCatalogState();
  // Has to come first: without data an empty list proves nothing, and the texts below would call
  // the menu empty while it is still loading.
  if (state.kind !== 'data') {
    return (
      <LoadFrame
        testID="menu-manager"
        state={state}
        skeleton={<SkeletonRows rows={8} height={64} />}
        onRetry={() => void reloadCatalog()}
      />
    );
  }
  // Spaces alone are no search, just as in the list, which trims the query too.
  const isSearched = props.search.trim() !== '';
  // A search outranks a filter in the hint, while both share one title. The buttons for creating
  // are left out in either case, since the menu may well have items that are merely hidden.
  const isNarrowed = isSearched || props.isFiltered;
  return (
    <View style={styles.empty}>
      <Text style={styles.title}>{t(`menuManager.empty.${isNarrowed ? 'searchTitle' : 'title'}`)}</Text>
      <MutedText style={styles.hint}>
        {t(`menuManager.empty.${isSearched ? 'searchHint' : isNarrowed ? 'filterHint' : 'hint'}`)}
      </MutedText>
      {!isNarrowed && (
        <View style={styles.create}>
          <GhostButton icon={I.Plus} onPress={props.onCreate}>
            {t('menuManager.create')}
          </GhostButton>
          <StarterMenuButton />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  empty: { alignItems: 'center', gap: 6, paddingTop: 64, paddingHorizontal: 24 },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700', textAlign: 'center' },
  hint: { fontSize: 15, lineHeight: 21, textAlign: 'center', maxWidth: 400 },
  create: { marginTop: 12, gap: 8 },
});

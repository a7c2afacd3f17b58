/*
 * Fills the area of the grid when the list has no tiles to show. The checks run from the least
 * known to the most specific: a menu that is still loading or has failed gets the load frame, a
 * menu without items gets an invitation to create one, and a search without hits gets products
 * that are sold later or a plain message with ways to sell the text anyway. Each case returns
 * early, so a later one may rely on the earlier ones being ruled out. The search text comes from
 * the shared sell filter, while the measures come from the grid, so that placeholders match its
 * tiles.
 */
import { StyleSheet, View } from 'react-native';
import { reloadCatalog } from '../../catalog/catalogStore';
import { addItem, getEditing } from '../../catalog/editor/editorStore';
import { useEditorText } from '../../catalog/editor/useEditorText';
import { StarterMenuButton } from '../../catalog/starterMenu/StarterMenuButton';
import { useCatalogState } from '../../catalog/useCatalogState';
import { useLocale } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { timeSince } from '../../kit/format/days';
import { I } from '../../kit/icons/I';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { Placeholder, PlaceholderBar } from '../../kit/load/Skeleton';
import { MutedText, Text } from '../../kit/text/Text';
import { useAwaitsRental } from '../../rental/setup/useAwaitsRental';
import { useCan } from '../../session/permissions/useCan';
import { openView } from '../../shell/currentView';
import { emptyTillSlot } from '../../shell/emptyTillSlot';
import { requestSettingsPanel } from '../../shell/settingsPanel';
import { sellOpenItem } from '../openItem/manualItem';
import { openSheet } from '../sheets';
import { useSellFilter } from './sellFilter';
import { soldLater } from './soldLater';
import { TaxRow } from './TaxRow';

/**
 * The measures of the real grid. The tile height doesn't include the gap, which the placeholders
 * add around themselves.
 */
interface Tiles {
  columns: number;
  rows: number;
  tileHeight: number;
  gap: number;
}

/** What stands where the tiles would be, which are drawn some time after their menu has been read. */
export function EmptyGrid({ isDrawn, isNew, ...tiles }: Tiles & { isDrawn: boolean; isNew: boolean }) {
  const t = useEditorText();
  const locale = useLocale();
  // Trimmed, so a search of nothing but spaces counts as no search in all the checks below.
  const query = useSellFilter().query.trim();
  const state = useCatalogState();
  const mayCreate = useCan('menu.item.create');
  // A menu that has been read but isn't drawn yet is passed on as loading. Without that, the
  // message about an empty menu would show for a moment before the tiles come.
  if (state.kind !== 'data' || !isDrawn) {
    return (
      <LoadFrame
        testID="menu"
        state={state.kind === 'data' ? { kind: 'loading' } : state}
        skeleton={<ComingTiles {...tiles} />}
        onRetry={() => void reloadCatalog()}
        style={{ margin: tiles.gap / 2 }}
      />
    );
  }
  // Only without a search: whoever types in a new business still gets the message and the buttons
  // for what was typed.
  if (!query && isNew) return <FirstItem />;
  // Hits here replace the message that nothing was found, together with its buttons for selling or
  // creating the product.
  const later = query ? soldLater(query, locale) : [];
  if (later.length > 0) {
    return (
      <View style={styles.none}>
        {later.map(({ id, name, from }) => (
          <MutedText key={id} style={styles.empty}>
            {t('till.soldLaterTpl', { name, when: timeSince(from.getTime(), locale) })}
          </MutedText>
        ))}
      </View>
    );
  }
  // Without a search only the message remains. With one, the typed text becomes the name of an
  // open item, or of a quick item if the user may create menu items.
  return (
    <View style={styles.none}>
      <MutedText style={styles.empty}>
        {query ? t('till.notFoundTpl', { query }) : t('till.emptyMenu')}
      </MutedText>
      {query !== '' && (
        <GhostButton icon={I.Plus} onPress={() => sellOpenItem({ name: query })}>
          {t('openItem.sellAnyway')}
        </GhostButton>
      )}
      {query !== '' && mayCreate && (
        <GhostButton icon={I.Tag} onPress={() => openSheet({ kind: 'quickItem', name: query })}>
          {t('quickItem.open')}
        </GhostButton>
      )}
    </View>
  );
}

/** A new business has nothing to sell yet: whoever may change that starts here. */
function FirstItem() {
  // Title, tax row and reminder show to everybody. The hint and the buttons need the right to edit
  // items, so others see no action here that they can't carry out.
  const t = useEditorText();
  const mayAdd = useCan('menu.item.edit');
  const awaitsRental = useAwaitsRental();
  const { Reminder } = emptyTillSlot;
  const add = () => {
    // An item that is already being edited stays as it is, and the menu view opens on it.
    // Otherwise a second press would add another one.
    if (!getEditing()) addItem();
    openView('menu');
  };
  // A pending rental setup takes over the title, the hint and the main button. Creating an item
  // stays possible, but moves to the quieter button.
  return (
    <View style={styles.first}>
      <Text style={styles.firstTitle}>
        {awaitsRental ? t('rental.notice.none') : t('menuManager.empty.title')}
      </Text>
      {mayAdd && (
        <>
          <MutedText style={styles.firstHint}>
            {awaitsRental ? t('rental.notice.setUpHint') : t('menuManager.empty.hint')}
          </MutedText>
          {awaitsRental ? (
            <>
              <PrimaryCta
                size="md"
                icon={I.Clock}
                label={t('rental.notice.setUp')}
                onPress={() => requestSettingsPanel('rental')}
              />
              <GhostButton icon={I.Plus} onPress={add}>
                {t('menuManager.create')}
              </GhostButton>
            </>
          ) : (
            <PrimaryCta size="md" icon={I.Plus} label={t('menuManager.create')} onPress={add} />
          )}
          <StarterMenuButton />
        </>
      )}
      <TaxRow />
      {Reminder && <Reminder />}
    </View>
  );
}

/**
 * Draws one bar for each place: 4 columns and 3 rows give 12 cells, each 25% wide. With a gap of
 * 8, each cell pads by 4, so neighbours stand 8 apart. The margin of -4 cancels the 4 that the
 * load frame has around it, which puts the cells where those of the list will be.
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
  first: { alignItems: 'center', gap: 8, paddingTop: 64, paddingHorizontal: 24 },
  firstTitle: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  firstHint: { fontSize: 15, lineHeight: 21, textAlign: 'center', maxWidth: 360, marginBottom: 12 },
  none: { alignItems: 'center', gap: 16, paddingTop: 64, paddingHorizontal: 24 },
  empty: { fontSize: 15, lineHeight: 20, textAlign: 'center' },
});

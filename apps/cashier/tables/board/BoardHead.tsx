import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SearchBox } from '../../kit/form/SearchBox';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { InTopBar } from '../../shell/tablet/InTopBar';
import { AreaTabRow } from './AreaTabRow';
import { BoardStatusChips } from './BoardStatusChips';
import type { useBoardSections } from './useBoardSections';

/** What the board shows, by state and by area. */
export function BoardHead(props: {
  board: ReturnType<typeof useBoardSections>;
  canSearch: boolean;
  /** Missing for people who may not add tables. */
  onAdd?: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { board, onAdd } = props;
  const areaTabs = board.hasAreas && (
    <AreaTabRow tabs={board.tabs} active={board.active} onPick={board.pickArea} />
  );
  return (
    <View style={styles.head}>
      <InTopBar>
        <View style={styles.row}>
          <View style={styles.states}>
            <BoardStatusChips counts={board.counts} active={board.filter} onChange={board.setFilter} />
          </View>
          {props.canSearch && (
            <SearchBox
              compact
              iconOnly
              value={board.query}
              onChange={board.search}
              label={t('tables.search')}
            />
          )}
          {onAdd && (
            <Press
              label={t('tables.add')}
              onPress={onAdd}
              style={[styles.add, { backgroundColor: theme.surface, borderColor: theme.surfaceBorder }]}
            >
              <I.Plus size={20} color={theme.textSub} />
            </Press>
          )}
        </View>
      </InTopBar>
      {areaTabs}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { gap: 8 },
  row: { flexDirection: 'row', gap: 8 },
  states: { flex: 1, minWidth: 0 },
  add: {
    width: 44,
    height: 44,
    flexShrink: 0,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
    borderWidth: 1,
  },
});

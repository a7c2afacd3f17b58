import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SearchBox } from '../../kit/form/SearchBox';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { AreaTabRow } from './AreaTabRow';
import { BoardStatusChips } from './BoardStatusChips';
import type { useBoardSections } from './useBoardSections';

/** Room for the states and a few areas side by side. */
const ONE_ROW_MIN = 1000;
const FEW_TABS = 4;

/** What the board shows, by state and by area. */
export function BoardHead(props: {
  board: ReturnType<typeof useBoardSections>;
  room: number;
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
  const inOneRow = props.room >= ONE_ROW_MIN && board.tabs.length <= FEW_TABS;
  return (
    <View style={styles.head}>
      <View style={styles.row}>
        <View style={styles.states}>
          <BoardStatusChips counts={board.counts} active={board.filter} onChange={board.setFilter} />
        </View>
        {inOneRow && areaTabs}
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
      {!inOneRow && areaTabs}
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

import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { AreaTabRow } from './AreaTabRow';
import { BoardStatusChips } from './BoardStatusChips';
import type { useBoardSections } from './useBoardSections';

/** Room for states and areas side by side. */
const ONE_ROW_MIN = 1000;

/** What the board shows, by state and by area. */
export function BoardHead(props: {
  board: ReturnType<typeof useBoardSections>;
  room: number;
  /** Missing for people who may not add tables. */
  onAdd?: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { board, onAdd } = props;
  return (
    <View style={[styles.head, props.room >= ONE_ROW_MIN && styles.inOneRow]}>
      <BoardStatusChips counts={board.counts} active={board.filter} onChange={board.setFilter} />
      <View style={styles.right}>
        {board.hasAreas && <AreaTabRow tabs={board.tabs} active={board.active} onPick={board.pickArea} />}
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
    </View>
  );
}

const styles = StyleSheet.create({
  head: { gap: 8 },
  inOneRow: { flexDirection: 'row', justifyContent: 'space-between' },
  right: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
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

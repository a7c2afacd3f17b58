import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { FilterChip } from '../../kit/controls/FilterChip';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { tableStatusKey, tableStatusTone } from '../states/statusLook';
import { type BoardStatusFilter, type BoardTally, boardStatusChips } from './boardStatus';

/** How many tables are in which state, and a way to see only these. */
export function BoardStatusChips(props: {
  counts: BoardTally;
  active: BoardStatusFilter;
  onChange: (filter: BoardStatusFilter) => void;
}) {
  const t = useT();
  const { dark } = useThemeOnly();
  const { counts, active, onChange } = props;
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} style={styles.scroll}>
      <View testID="board-status-chips" style={styles.row}>
        {boardStatusChips(counts, active).map(({ key, status, value }) => (
          <FilterChip
            key={key}
            testID={`board-status-${key}`}
            label={t(tableStatusKey(status))}
            count={value}
            dot={tableStatusTone(status, dark).dot}
            active={key === active}
            onPress={() => onChange(key === active ? 'all' : key)}
          />
        ))}
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  scroll: { flexGrow: 0 },
  row: { flexDirection: 'row', gap: 8 },
});

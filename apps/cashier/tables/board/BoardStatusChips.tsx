/*
 * Draws a chip for each entry that boardStatusChips makes from the tally and the active filter.
 * The selection stays with the caller: pressing a chip sends its key, and pressing the active one
 * sends 'all', which takes the filter off. The key identifies the filter, while word and dot
 * colour come from the status.
 */
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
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
    <ChipRow testID="board-status-chips">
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
    </ChipRow>
  );
}

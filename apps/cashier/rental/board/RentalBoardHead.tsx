/*
 * Lays out the line above the board: a scrolling strip of kind tabs and state chips, then the plan
 * switch, the search and whatever the caller puts at the end. It keeps no state of its own. The
 * chosen kind, state and view come in as props, and a press only reports the next value, so the
 * parent must pass that value back for anything to change.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { FilterChip } from '../../kit/controls/FilterChip';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { InTopBar } from '../../shell/tablet/InTopBar';
import { KPIS, type Kpi } from './boardKpi';

/**
 * Id of the tab put before the kinds. A kind with the same id would give two segments one value.
 */
export const ALL_KINDS = 'all';
/**
 * Being a full Record, it makes the compiler ask for a label when a Kpi is added.
 */
const LABELS: Record<Kpi, string> = {
  tersedia: 'rental.kpi.tersedia',
  terisi: 'rental.kpi.terisi',
  bon: 'tables.status.bon',
  booking: 'rental.state.booking',
  belumBayar: 'rental.kpi.belumBayar',
  lebihBayar: 'rental.card.overpaid',
  dirty: 'tables.status.dirty',
  rusak: 'rental.kpi.rusak',
};

/** What the board shows, by kind and by state, and how. */
export function RentalBoardHead(props: {
  /** What is rented, and the areas of the café beside it. */
  kinds: readonly { id: string; name: string }[];
  hasCafe: boolean;
  category: string;
  onCategory: (id: string) => void;
  counts: Record<Kpi, number>;
  /**
   * Null means no state is filtered. Pressing the active chip reports null, which clears the
   * filter.
   */
  kpi: Kpi | null;
  onKpi: (kpi: Kpi | null) => void;
  /** Whether the floor plan is shown, where there is one. */
  isPlan: boolean | null;
  onPlan: (isPlan: boolean) => void;
  /** Beside the filters. */
  search: ReactNode;
  end: ReactNode;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { kinds, counts, kpi, isPlan } = props;
  // A chip with a count of 0 goes away unless it is the chosen one: if `bon` is chosen and falls
  // from 1 to 0, its chip stays and can still be pressed off. The plan switch is tested against
  // null, because false means a plan exists but is not shown.
  return (
    <View style={styles.row}>
      <ScrollView horizontal showsHorizontalScrollIndicator={false} style={styles.filters}>
        <View style={styles.row}>
          {kinds.length > 1 && !isPlan && (
            <InTopBar>
              <ScrollView horizontal showsHorizontalScrollIndicator={false} style={styles.kinds}>
                <SegmentedTabs
                  segments={[
                    { id: ALL_KINDS, label: t('rental.board.all') },
                    ...kinds.map(({ id, name }) => ({ id, label: name })),
                  ]}
                  value={props.category}
                  onChange={props.onCategory}
                />
              </ScrollView>
            </InTopBar>
          )}
          {KPIS.map(
            (key) =>
              (counts[key] > 0 || kpi === key) && (
                <FilterChip
                  key={key}
                  // One word for both, and guests don’t “use” a table they eat at.
                  label={t(key === 'terisi' && props.hasCafe ? 'tables.status.terisi' : LABELS[key])}
                  count={counts[key]}
                  active={kpi === key}
                  onPress={() => props.onKpi(kpi === key ? null : key)}
                />
              ),
          )}
        </View>
      </ScrollView>
      {isPlan !== null && (
        <Press
          testID="board-plan"
          label={t('tables.view.peta')}
          selected={isPlan}
          onPress={() => props.onPlan(!isPlan)}
          style={[styles.icon, { backgroundColor: isPlan ? theme.chosen : theme.surface }]}
        >
          <I.Map size={20} color={isPlan ? theme.onChosen : theme.textSub} />
        </Press>
      )}
      {props.search}
      {props.end}
    </View>
  );
}

/**
 * `filters` takes the width left over, so the chips scroll while the switch and search stay in
 * place.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  filters: { flex: 1, minHeight: 0 },
  kinds: { flexGrow: 0 },
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 14 },
});

import type { FloorTable } from '@meradin/wire/tables/tables';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SearchBox } from '../../kit/form/SearchBox';
import { InTopBar } from '../../shell/tablet/InTopBar';
import { AreaTabRow } from './AreaTabRow';
import { BoardMenu } from './BoardMenu';
import { BoardStatusChips } from './BoardStatusChips';
import type { useBoardSections } from './useBoardSections';

/** What the board shows, by state and by area. */
export function BoardHead(props: {
  board: ReturnType<typeof useBoardSections>;
  canSearch: boolean;
  outletId: string;
  tables: readonly FloorTable[];
  end?: ReactNode;
}) {
  const t = useT();
  const { board } = props;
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
          {props.end}
          <BoardMenu outletId={props.outletId} tables={props.tables} />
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
});

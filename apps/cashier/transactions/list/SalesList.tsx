import { useCallback, useRef, useState } from 'react';
import { FlatList, StyleSheet, useWindowDimensions, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtNum } from '../../kit/format/money';
import { dismissOnDrag } from '../../kit/keyboard/dismissOnDrag';
import { LoadStatusLine } from '../../kit/load/LoadStatusLine';
import { MutedText } from '../../kit/text/Text';
import { CONTENT_MAX } from '../../kit/theme/spacing';
import { useArrowKeys } from '../../platform/arrowKeys';
import { useCan } from '../../session/permissions/useCan';
import { openView } from '../../shell/currentView';
import { useCashCountBlind } from '../../shift/cashCount';
import { openDebts } from '../states/txFigures';
import { SummaryActions } from '../summary/SummaryActions';
import { useListReport } from '../summary/useListReport';
import { DayHeading } from './DayHeading';
import { formatWibRange } from './formatWibRange';
import { LookElsewhere } from './LookElsewhere';
import { NoSales } from './NoSales';
import { ReturnsNotice } from './ReturnsNotice';
import { SalesHead } from './SalesHead';
import { TxRow } from './TxRow';
import { TxSummary } from './TxSummary';
import { ALL, foundBySlip } from './txFilters';
import { heightOf, type TxListRow } from './txRows';
import type { Sales } from './useSales';

/** From this width on the search and the periods stand side by side. */
const IN_ONE_ROW = 620;

const keyOf = ({ key }: TxListRow) => key;
const layoutOf = (rows: ArrayLike<TxListRow> | null | undefined, index: number) => {
  const row = rows?.[index];
  return { length: row ? heightOf(row) : 0, offset: row?.offset ?? 0, index };
};

/** Finds a sale by its day and whatever somebody remembers of it. */
export function SalesList(props: {
  outletId: string;
  sales: Sales;
  openId: string | null;
  onOpen: (id: string) => void;
  onReturns: () => void;
}) {
  const t = useT();
  const locale = useLocale();
  // Whoever counts the drawer blind must not read here what should be in it.
  const isBlind = useCashCountBlind(props.outletId);
  const showsSums = useCan('report.xreport.view') && !isBlind;
  const { sales, openId, onOpen } = props;
  // Until it is measured: the detail takes about the other half.
  const [width, setWidth] = useState(useWindowDimensions().width / 2);
  const { state, filter, rows, offsetMin } = sales;
  const onReport = useListReport(sales.period, offsetMin);
  const isUpdating = state.kind === 'data' ? state.updating : state.kind === 'loading';
  const isSearched = sales.query !== '';
  const rangeLabel = formatWibRange(sales.range.from, sales.range.to, offsetMin, locale);

  const list = useRef<FlatList<TxListRow>>(null);
  useArrowKeys(list);
  const renderRow = useCallback(
    ({ item: row }: { item: TxListRow }) =>
      row.kind === 'day' ? (
        <DayHeading midnight={row.midnight} count={row.count} offsetMin={offsetMin} />
      ) : (
        <TxRow
          order={row.order}
          slip={foundBySlip(row.order, sales.query)}
          selected={row.order.id === openId}
          onPress={onOpen}
        />
      ),
    [offsetMin, openId, onOpen, sales.query],
  );

  return (
    <View style={styles.list} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      <SalesHead sales={sales} isNarrow={width < IN_ONE_ROW} />
      <FlatList
        ref={list}
        data={rows}
        keyExtractor={keyOf}
        renderItem={renderRow}
        getItemLayout={layoutOf}
        initialNumToRender={12}
        windowSize={5}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode={dismissOnDrag}
        ListHeaderComponent={
          <>
            <LoadStatusLine
              testID="sales"
              state={state}
              savedAt={sales.savedAt}
              onRetry={sales.load}
              showUpdating={false}
            />
            {sales.truncated && !isUpdating && <Truncated count={sales.sales.length} />}
            {showsSums && !isSearched && (
              <TxSummary
                figures={sales.figures}
                owed={openDebts(sales.sales)}
                failed={!isUpdating}
                only={filter === ALL ? undefined : t(filter.labelKey)}
                action={
                  (sales.figures || !isUpdating) && (
                    <SummaryActions
                      orders={sales.sales}
                      figures={sales.figures}
                      rangeLabel={rangeLabel}
                      onReport={onReport}
                    />
                  )
                }
              />
            )}
          </>
        }
        ListEmptyComponent={
          <NoSales
            sales={sales}
            errorText={sales.error === null ? undefined : translateApiError(sales.error, t, 'tx.loadError')}
          />
        }
        ListFooterComponent={
          <>
            {sales.truncated && <Truncated count={sales.sales.length} />}
            {rows.length > 0 && <LookElsewhere sales={sales} />}
          </>
        }
        style={styles.fill}
        contentContainerStyle={styles.rows}
      />
      {/* It comes later than the sales, which must not move under a finger. */}
      {sales.returns.length > 0 && sales.period && (
        <ReturnsNotice
          text={t('tx.returns.noticeTpl', { n: sales.returns.length })}
          onPress={props.onReturns}
        />
      )}
      {sales.returns.length === 0 && sales.returnedTwice > 0 && (
        <ReturnsNotice
          text={t('tx.returns.twiceTpl', { n: sales.returnedTwice })}
          onPress={() => openView('preorder')}
        />
      )}
    </View>
  );
}

function Truncated({ count }: { count: number }) {
  const t = useT();
  return <MutedText style={styles.note}>{t('tx.truncatedTpl', { n: fmtNum(count) })}</MutedText>;
}

const styles = StyleSheet.create({
  list: { flex: 1, width: '100%', maxWidth: CONTENT_MAX, paddingTop: 12, gap: 12 },
  fill: { flex: 1 },
  rows: { paddingHorizontal: 16, paddingBottom: 16 },
  note: { paddingVertical: 12, fontSize: 14, lineHeight: 20, textAlign: 'center' },
});

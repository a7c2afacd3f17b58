import { type ReactElement, type ReactNode, useEffect, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { LoadFrame } from '../../kit/load/LoadFrame';
import { orderPaneWidthFor, RAIL_WIDTH } from '../../kit/phone/gridLayout';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { setSubPage } from '../../kit/settings/subPage';
import { Tray } from '../../kit/Tray';
import { SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { leaveView } from '../../shell/currentView';
import { InTopBar, useHasLongBar } from '../../shell/tablet/InTopBar';
import type { ReportId } from '../load/reportIds';
import type { ReportLoad } from '../load/useReport';
import { reportViewKey } from './openReport';

/** In narrower windows the sum stands above its rows. */
const PANE_FROM = 1000;

/** Whether there is room for a pane beside the list. */
export function useHasPane(): boolean {
  const isPhone = useIsPhone();
  return useWindowDimensions().width >= PANE_FROM && !isPhone;
}

/** What the rows are drawn with. */
export interface ListSpace {
  room: number;
  isPhone: boolean;
  /** Scrolls away above the first row. */
  head: ReactElement;
}

/**
 * The shape of all reports: a list, beside it one sum and what can be done with it. Narrow windows have the sum above
 * the list and the buttons at the foot.
 */
export function ReportFrame(props: {
  id: ReportId;
  load: Pick<ReportLoad<unknown>, 'savedAt' | 'state' | 'refresh' | 'emptyLead'>;
  /** Which days and which outlet. */
  tools?: ReactNode;
  /** Leads to the other parts of the report, also from one that has nothing to tell. */
  views?: ReactNode;
  /** Above the rows, whatever the width. */
  filters?: ReactNode;
  sum: ReactNode;
  actions?: ReactNode;
  /** `sum` tells about this row, or about none yet. Narrow windows open it by themselves. */
  detailOf?: string | null;
  /** Takes the place of everything where there is nothing to tell. */
  empty: string;
  /** Leads to days that have something to tell. */
  emptyLead?: ReactNode;
  children: (space: ListSpace) => ReactNode;
}) {
  const { id, load, sum, actions } = props;
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const { width } = useWindowDimensions();
  const hasLongBar = useHasLongBar();
  const hasPane = useHasPane();
  const isDetail = props.detailOf !== undefined;
  const paneWidth = orderPaneWidthFor(width);
  const [room, setRoom] = useState(width - (isPhone ? 0 : RAIL_WIDTH) - (hasPane ? paneWidth : 0));
  const title = t(`reports.item.${id}`);
  useEffect(() => {
    setSubPage({ view: reportViewKey(id), title, onBack: leaveView });
    return () => setSubPage(null);
  }, [id, title]);
  const isShown = load.state.kind === 'data' && !load.state.empty;
  const head = (
    <View style={styles.head}>
      {props.tools && (
        <InTopBar isLong>
          <View
            style={[styles.tools, (isPhone || !hasLongBar) && styles.wraps, !hasLongBar && styles.inPage]}
          >
            {props.tools}
          </View>
        </InTopBar>
      )}
      {props.views && <View style={styles.inPage}>{props.views}</View>}
      <LoadFrame
        testID={`report-${id}`}
        state={load.state}
        savedAt={load.savedAt}
        onRetry={load.refresh}
        skeleton={<SkeletonRows rows={10} height={44} />}
        empty={
          <View style={styles.none}>
            <SubText style={styles.empty}>{props.empty}</SubText>
            {props.emptyLead ?? load.emptyLead}
          </View>
        }
      >
        {!hasPane && !isDetail && (
          <View style={[styles.card, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}>
            {sum}
          </View>
        )}
      </LoadFrame>
      {isShown && props.filters && <View style={styles.inPage}>{props.filters}</View>}
    </View>
  );
  return (
    <View style={styles.work}>
      <View style={styles.list}>
        <Tray onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.width)}>
          {props.children({ room, isPhone, head })}
        </Tray>
        {!hasPane && !isDetail && isShown && actions && (
          <View style={[styles.foot, { backgroundColor: theme.surface }]}>{actions}</View>
        )}
      </View>
      {hasPane && (
        <View style={[styles.pane, { width: paneWidth }]}>
          {isShown && (
            <>
              <ScrollView key={props.detailOf} contentContainerStyle={styles.sum}>
                {sum}
              </ScrollView>
              {actions && <View style={styles.actions}>{actions}</View>}
            </>
          )}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  work: { flex: 1, flexDirection: 'row', minHeight: 0 },
  list: { flex: 1, minWidth: 0 },
  head: { paddingTop: 16 },
  tools: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  inPage: { marginBottom: 10 },
  wraps: { flexWrap: 'wrap' },
  card: { marginBottom: 12, padding: 16, borderRadius: 18 },
  none: { alignItems: 'center', gap: 12, paddingVertical: 56 },
  empty: { fontSize: 15, lineHeight: 21, textAlign: 'center' },
  foot: { flexDirection: 'row', gap: 8, paddingHorizontal: 16, paddingVertical: 10 },
  pane: { minHeight: 0 },
  sum: { padding: 16, paddingTop: 20 },
  actions: { flexDirection: 'row', gap: 8, padding: 16, paddingTop: 8, paddingBottom: 12 },
});

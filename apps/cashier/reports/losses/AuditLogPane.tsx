/*
 * Shows the audit log of a period as a list grouped by day, with filters above it and one event's
 * detail beside it or in a sheet. The narrowing state feeds both the first fetch, through
 * useDaysReport, and the later pages, through usePages; both have to ask with the same filter or
 * the pages wouldn't fit together. The open event is worked out from the loaded rows and the
 * chosen id, and from it come the detail and its one action. That action narrows the log further,
 * opens a sale, or leads to the shift history.
 */
import type { AuditEvent, AuditPage } from '@meradin/wire/reports/auditLog';
import { useMemo, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { type AuditFilter, fetchAuditPage } from '../../api/reports/lossReports';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SelectChip } from '../../kit/controls/SelectChip';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { SubText } from '../../kit/text/Text';
import { labelOfEvent } from '../../transactions/detail/AuditEvents';
import { type SaleRef, SaleSheet } from '../frame/BehindRow';
import { ReportFrame, useHasPane } from '../frame/ReportFrame';
import { useDaysReport } from '../frame/useDaysReport';
import { type Page, usePages } from '../frame/usePages';
import { openZHistory } from '../shifts/openZHistory';
import { AuditEventDetail } from './AuditEventDetail';
import { AuditEventRow } from './AuditEventRow';

/**
 * Judged by the counts and not by the rows: with only important events asked for there may be no
 * rows while other kinds were counted, and then the list still has to appear to offer them in its
 * footer.
 */
const isEmpty = ({ counts }: AuditPage) => counts.length === 0;
const pageOf = ({ events, next_cursor }: AuditPage): Page<AuditEvent> => ({
  rows: events,
  next: next_cursor,
});

/** Who did what to money, bills and rights, the latest first. */
export function AuditLogPane() {
  const t = useT();
  const locale = useLocale();
  const hasPane = useHasPane();
  // narrow replaces the whole object, it doesn't merge. Each caller therefore gives both eventType
  // and sensitiveOnly, and leaving out lineOf is what ends the view of a single grouped line.
  const [narrowed, narrow] = useState<Pick<AuditFilter, 'eventType' | 'sensitiveOnly' | 'lineOf'>>({
    eventType: '',
    sensitiveOnly: true,
  });
  const { load, tools, outletId, period } = useDaysReport({
    id: 'auditLog',
    more: narrowed,
    fetch: (params) => fetchAuditPage({ ...params, ...narrowed }),
    isEmpty,
  });
  // The same period, outlet and narrowing as in the first fetch, put together again because
  // usePages asks for the following pages itself, with a cursor.
  const filter: AuditFilter = { from: period.from, to: period.to, outletId, ...narrowed };
  const { data } = load;
  // pageOf builds a new object on each call; the memo keeps the first page identical for as long
  // as the data is.
  const first = useMemo(() => data && pageOf(data), [data]);
  const { rows: events, ...pages } = usePages(first, async (cursor) =>
    pageOf(await fetchAuditPage(filter, cursor)),
  );
  const [chosen, choose] = useState<AuditEvent | null>(null);
  const [isChoosing, setChoosing] = useState(false);
  const [sale, setSale] = useState<SaleRef | null>(null);
  // A tablet has room for one at once; narrow windows wait for a tap.
  const open = events.find(({ id }) => id === chosen?.id) ?? (hasPane ? events[0] : undefined);
  const counts = data?.counts ?? [];
  const all = counts.reduce((sum, { count }) => sum + count, 0);
  /** Something was noted, only nothing that has to be looked into. */
  const isNarrow = narrowed.sensitiveOnly && data !== null && all > 0 && data.sensitive_count === 0;
  // received_on is a plain day, which Date reads as midnight UTC. Formatting in UTC as well keeps
  // it: in a zone behind UTC, 2026-12-23 would otherwise appear under the 22nd.
  const dayName = new Intl.DateTimeFormat(locale, {
    weekday: 'long',
    day: 'numeric',
    month: 'long',
    timeZone: 'UTC',
  });
  // Callable here because actionOf is a function declaration and so is hoisted.
  const action = open && actionOf(open);

  function actionOf({ id, event_type, times, order, shift_on }: AuditEvent) {
    // Grouped rows come first: their action shows the single events, even if the row also carries
    // an order or a shift day.
    if (times) {
      const seeEach = () => {
        // Lets go of the grouped row, so a narrow window closes its sheet and a tablet falls back
        // to the first of the events then listed.
        choose(null);
        narrow({ eventType: event_type, sensitiveOnly: false, lineOf: id });
      };
      return { label: t('reports.audit.seeAllTpl', { n: times }), onPress: seeEach };
    }
    if (order) return { label: t('reports.audit.openSale'), onPress: () => setSale(order) };
    if (!shift_on) return undefined;
    // A period of one day, from and to being the same.
    const day = { preset: 'custom', from: shift_on, to: shift_on } as const;
    return { label: t('reports.cs.seeShift'), onPress: () => openZHistory(day) };
  }

  // Used twice below, in the frame and in the sheet, but the sheet opens only where there is no
  // pane.
  const detail = open && <AuditEventDetail event={open} />;
  const cta = action && <PrimaryCta {...action} style={styles.action} />;
  return (
    <>
      <ReportFrame
        id="auditLog"
        load={load}
        tools={tools}
        empty={t('reports.audit.none')}
        detailOf={open?.id ?? null}
        sum={detail}
        actions={cta}
        filters={
          <ChipRow>
            <FilterChip
              label={t('reports.audit.sensitive')}
              count={data?.sensitive_count ?? 0}
              active={!narrowed.eventType && narrowed.sensitiveOnly}
              onPress={() => narrow({ eventType: '', sensitiveOnly: true })}
            />
            <FilterChip
              label={t('reports.audit.allTypes')}
              count={all}
              active={!narrowed.eventType && !narrowed.sensitiveOnly}
              onPress={() => narrow({ eventType: '', sensitiveOnly: false })}
            />
            <FilterChip
              label={narrowed.eventType ? labelOfEvent(narrowed.eventType, t) : t('reports.audit.eventType')}
              active={narrowed.eventType !== ''}
              onPress={() => setChoosing(true)}
            />
          </ChipRow>
        }
      >
        {({ head }) => (
          <FlatList
            data={events}
            keyExtractor={({ id }) => id}
            ListHeaderComponent={head}
            ListFooterComponent={
              isNarrow ? (
                <View style={styles.none}>
                  <SubText style={styles.nothing}>{t('reports.audit.noneImportant')}</SubText>
                  <GhostButton onPress={() => narrow({ eventType: '', sensitiveOnly: false })}>
                    {t('reports.audit.seeAllTpl', { n: all })}
                  </GhostButton>
                </View>
              ) : pages.next ? (
                <GhostButton onPress={pages.more} disabled={pages.isLoading} style={styles.more}>
                  {t('reports.audit.more')}
                </GhostButton>
              ) : null
            }
            onEndReached={pages.hasFailed ? null : pages.more}
            extraData={open}
            renderItem={({ item, index }) => {
              // Before the first row there is nothing, so undefined differs from its day and the
              // list begins with a heading. In the same way the last loaded row closes its group.
              const isNewDay = events[index - 1]?.received_on !== item.received_on;
              return (
                <>
                  {isNewDay && (
                    <SubText style={styles.day}>{dayName.format(new Date(item.received_on))}</SubText>
                  )}
                  <AuditEventRow
                    event={item}
                    showsOutlet={!outletId}
                    isOpen={hasPane && item === open}
                    isFirst={isNewDay}
                    isLast={events[index + 1]?.received_on !== item.received_on}
                    onOpen={choose}
                  />
                </>
              );
            }}
            contentContainerStyle={styles.list}
          />
        )}
      </ReportFrame>
      <ModalSheet
        open={!hasPane && open !== undefined}
        onClose={() => choose(null)}
        title={open ? labelOfEvent(open.event_type, t) : ''}
        footer={cta}
      >
        {detail}
      </ModalSheet>
      <ModalSheet
        open={isChoosing}
        onClose={() => setChoosing(false)}
        title={t('reports.audit.eventType')}
        width={480}
      >
        {[{ event_type: '', count: all }, ...counts].map(({ event_type, count }) => (
          <SelectChip
            key={event_type}
            testID={`audit-type-${event_type || 'all'}`}
            label={`${event_type ? labelOfEvent(event_type, t) : t('reports.audit.allTypes')}  ${count}`}
            selected={event_type === narrowed.eventType}
            onPress={() => {
              // A chosen kind is shown whether important or not, so sensitiveOnly goes off with
              // it. The entry with the empty type thereby means everything.
              narrow({ eventType: event_type, sensitiveOnly: false });
              setChoosing(false);
            }}
            style={styles.type}
          />
        ))}
      </ModalSheet>
      <SaleSheet sale={sale} onClose={() => setSale(null)} />
    </>
  );
}

const styles = StyleSheet.create({
  list: { paddingHorizontal: 16, paddingBottom: 24 },
  day: {
    paddingTop: 14,
    paddingBottom: 8,
    paddingHorizontal: 16,
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '700',
  },
  none: { alignItems: 'center', gap: 12, paddingVertical: 40 },
  nothing: { fontSize: 15, lineHeight: 21, textAlign: 'center' },
  more: { marginTop: 12 },
  action: { flex: 1 },
  type: { marginBottom: 8 },
});

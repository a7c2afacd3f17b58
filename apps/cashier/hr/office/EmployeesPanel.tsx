import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { ReviewItem } from '@meradin/wire/hr/hours';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useCallback, useEffect, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { fetchEmployees, fetchHours, fetchReview } from '../../api/hr/office';
import { clockNow } from '../../api/http/serverClock';
import { translateApiError } from '../../api/http/translateApiError';
import { attendanceCounts } from '../../api/outbox/files/attendance';
import { useOutboxValue } from '../../api/outbox/useOutboxValue';
import { useOutletAsSet, useOutlets } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { detailPaneWidthFor } from '../../kit/phone/gridLayout';
import { PhonePage } from '../../kit/phone/PhonePage';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { LoadError } from '../../kit/settings/LoadError';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { setSubPage } from '../../kit/settings/subPage';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { useOwnOutlets } from '../../session/useOwnOutlets';
import { openView } from '../../shell/currentView';
import { chooseSettingsPanel } from '../../shell/settingsPanel';
import { InTopBar, useHasLongBar } from '../../shell/tablet/InTopBar';
import { HoursTable } from './HoursTable';
import { PeopleList } from './PeopleList';
import { PersonPane } from './PersonPane';
import { ReviewCards, reviewKey } from './ReviewCards';
import { RulesTab } from './RulesTab';
import { SettlePane } from './SettlePane';
import { TodayList } from './TodayList';
import { useOfficeRead } from './useOffice';
import { useSettledElsewhere } from './useSettledElsewhere';

const leave = () => chooseSettingsPanel('');
const WEEK = 7;
const PANE_FROM = 1000;
const NO_ITEMS: readonly ReviewItem[] = [];
/** Nothing is open until somebody chooses it, unlike `null`, which opens the first question. */
const NOTHING = '';
const NONE_WAIT = { pending: 0, refused: 0 };
type Tab = 'today' | 'review' | 'people' | 'rules';

/** The hours of the people who work here, and what a manager has to settle about them. */
export function EmployeesPanel() {
  const own = useOutletAsSet();
  const mine = useOwnOutlets();
  const outlets = useOutlets().filter(
    ({ id, modules }) => modules?.includes('absensi') && (mine.length === 0 || mine.includes(id)),
  );
  const [chosenId, choose] = useState<string | null>(null);
  const outlet = outlets.find(({ id }) => id === chosenId) ?? own;
  return outlet ? (
    <Office key={outlet.id} outlet={outlet} outlets={outlets} onOutlet={choose} />
  ) : (
    <SkeletonRows />
  );
}

function Office(props: { outlet: Outlet; outlets: readonly Outlet[]; onOutlet: (id: string) => void }) {
  const { outlet, outlets } = props;
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const { width, height } = useWindowDimensions();
  const maySee = useCan('hr.attendance.view');
  const mayCorrect = useCan('hr.attendance.correct');
  const isOn = outlet.modules?.includes('absensi') === true;
  const [asked, setTab] = useState<Tab | null>(null);
  const [openId, setOpenId] = useState<string | null>(null);
  /** The question that opened by itself. */
  const [firstKey, setFirstKey] = useState<string | null>(null);

  const clock = outletClock(outlet);
  const today = businessToday(clockNow(), clock);
  const days = Array.from({ length: WEEK }, (_, at) => addDays(today, at + 1 - WEEK));
  const staff = useOfficeRead('staff', fetchEmployees);
  const review = useOfficeRead(`review ${outlet.id}`, async () => (maySee ? fetchReview(outlet.id) : []));
  const hours = useOfficeRead(`hours ${outlet.id} ${today}`, async () =>
    maySee ? fetchHours({ outletId: outlet.id, from: days[0]!, to: today }) : { employees: [] },
  );
  const { refused } = useOutboxValue(attendanceCounts, NONE_WAIT);
  const items = review.data ?? NO_ITEMS;
  const people = hours.data?.employees ?? [];
  // Decided once: what others do meanwhile turns no page.
  if (isOn && !asked && review.data && hours.data) {
    setTab(items.length > 0 ? 'review' : people.length > 0 ? 'today' : 'people');
  }
  const tab = isOn ? (asked ?? (maySee ? 'today' : 'people')) : 'rules';
  const reload = () => {
    for (const read of [staff, review, hours]) read.reload();
  };
  const title = t('hr.office.title');
  useEffect(() => {
    setSubPage({ view: 'pengaturan', title, onBack: leave });
    return () => setSubPage(null);
  }, [title]);

  const isInBar = useHasLongBar() && !isPhone;
  const hasPane = width >= PANE_FROM && !isPhone;
  const employee = staff.data?.employees.find(({ id }) => id === openId);
  const withKey = (key: string | null) => items.find((one) => reviewKey(one) === key);
  const unasked =
    hasPane && tab === 'review' && openId !== NOTHING ? (withKey(firstKey) ?? items[0]) : undefined;
  // It stays open when another one comes before it.
  if (unasked && reviewKey(unasked) !== firstKey) setFirstKey(reviewKey(unasked));
  const item = withKey(openId) ?? unasked;
  const asksAbout = mayCorrect && !employee ? item : undefined;
  const elsewhere = useSettledElsewhere(
    asksAbout,
    items,
    useCallback(() => setOpenId(NOTHING), []),
  );
  const about = { outletId: outlet.id, offsetMin: clock.utcOffsetMin };
  const pane = employee ? (
    <PersonPane
      key={employee.id}
      {...about}
      employee={employee}
      today={today}
      opener={(id) =>
        staff.data?.employees.some((one) => one.id === id && !one.restricted) ? () => setOpenId(id) : null
      }
      onChanged={reload}
    />
  ) : (
    asksAbout && (
      <SettlePane
        key={reviewKey(asksAbout)}
        {...about}
        item={asksAbout}
        onSend={elsewhere.onSend}
        onSettledElsewhere={elsewhere.tell}
        people={(staff.data?.employees ?? []).filter((one) => !one.archived_at && !one.restricted)}
        onDone={() => {
          // By now, something else may be open.
          setOpenId((now) => (now === reviewKey(asksAbout) ? null : now));
          reload();
        }}
      />
    )
  );
  const tabs = (['today', 'review', 'people', 'rules'] as const)
    .filter((id) => id === 'rules' || (isOn && (maySee || id === 'people')))
    .map((id) => ({
      id,
      label: t(`hr.office.tab.${id}`),
      ...(id === 'review' && items.length > 0 && { count: items.length }),
    }));
  const list = {
    today: () => (
      <>
        {people.length === 0 && (
          <View style={styles.nobody}>
            <Text style={[styles.none, { color: theme.textSub }]}>{t('hr.office.nobody')}</Text>
            <GhostButton icon={I.Plus} onPress={() => setTab('people')}>
              {t('hr.people.add')}
            </GhostButton>
          </View>
        )}
        <TodayList
          people={people}
          today={today}
          dayOf={(at) => businessToday(Date.parse(at), clock)}
          offsetMin={clock.utcOffsetMin}
          onOpen={setOpenId}
        />
      </>
    ),
    review: () => (
      <>
        {refused > 0 && (
          <Press
            onPress={() => openView('sinkron')}
            style={[styles.refused, { backgroundColor: theme.tonesRose.bg }]}
          >
            <Text style={[styles.refusedText, { color: theme.tonesRose.fg }]}>
              {t('hr.review.refusedTpl', { n: refused })}
            </Text>
            <I.Chevron size={20} color={theme.tonesRose.fg} />
          </Press>
        )}
        {items.length === 0 && (
          <Text style={[styles.none, { color: theme.textSub }]}>{t('hr.office.nothing')}</Text>
        )}
        <ReviewCards
          items={items}
          openKey={item && reviewKey(item)}
          offsetMin={clock.utcOffsetMin}
          onOpen={setOpenId}
        />
        <HoursTable days={days} people={people} onOpen={setOpenId} />
      </>
    ),
    people: () =>
      staff.data && (
        <PeopleList
          staff={staff.data}
          outletId={outlet.id}
          openId={openId}
          onOpen={setOpenId}
          onAdded={reload}
        />
      ),
    rules: () => <RulesTab outlet={outlet} />,
  };
  const reads = tab === 'people' ? [staff] : tab === 'rules' ? [] : [review, hours];
  const failed = reads.find(({ data, error }) => error && data === undefined);
  const close = () => setOpenId(null);
  const sheet = !hasPane && openId !== null && pane;
  const sheetTitle = employee ? employee.name : t('hr.office.tab.review');
  return (
    <View style={styles.stage}>
      <View style={styles.main}>
        <InTopBar isLong>
          <View style={[styles.head, isPhone && styles.phoneHead, isInBar && styles.inBar]}>
            {!isPhone && (
              <>
                <Press label={t('common.back')} onPress={leave} style={styles.back}>
                  <I.ArrowL />
                </Press>
                <Text role="heading" style={styles.title}>
                  {title}
                </Text>
              </>
            )}
            <ScrollView horizontal showsHorizontalScrollIndicator={false} style={styles.tabs}>
              <SegmentedTabs
                segments={tabs}
                value={tab}
                onChange={(next) => {
                  setTab(next);
                  close();
                }}
              />
            </ScrollView>
          </View>
        </InTopBar>
        {outlets.length > 1 && (
          <View style={isInBar && styles.belowBar}>
            <ChipRow inset={16}>
              {outlets.map(({ id, name }) => (
                <FilterChip
                  key={id}
                  label={name}
                  active={id === outlet.id}
                  onPress={() => props.onOutlet(id)}
                />
              ))}
            </ChipRow>
          </View>
        )}
        <ScrollView contentContainerStyle={styles.list}>
          {failed ? (
            <LoadError
              message={translateApiError(failed.error, t)}
              retryLabel={t('common.retry')}
              onRetry={reload}
            />
          ) : reads.some(({ data }) => data === undefined) ? (
            <SkeletonRows rows={8} height={56} />
          ) : (
            list[tab]()
          )}
        </ScrollView>
      </View>
      {hasPane && tab !== 'rules' && (
        <View
          style={[
            styles.pane,
            { width: Math.min(480, detailPaneWidthFor(width)), backgroundColor: theme.surface },
          ]}
        >
          {pane}
        </View>
      )}
      {isPhone ? (
        <PhonePage open={Boolean(sheet)} title={sheetTitle} onClose={close}>
          {sheet}
        </PhonePage>
      ) : (
        <ModalSheet
          open={Boolean(sheet)}
          title={sheetTitle}
          onClose={close}
          width={520}
          scroll={false}
          padBody={false}
        >
          <View style={{ height: height * 0.78 }}>{sheet}</View>
        </ModalSheet>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  stage: { flex: 1, flexDirection: 'row', minHeight: 0 },
  main: { flex: 1, minWidth: 0 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 4, padding: 12, paddingBottom: 4 },
  belowBar: { paddingTop: 16 },
  inBar: { padding: 0, paddingBottom: 0 },
  phoneHead: { paddingHorizontal: 16 },
  back: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  title: { marginRight: 12, fontSize: 18, lineHeight: 24, fontWeight: '700' },
  tabs: { flexGrow: 0, flexShrink: 1 },
  list: { gap: 8, padding: 16, paddingTop: 10 },
  refused: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
    borderRadius: 18,
  },
  refusedText: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  nobody: { alignItems: 'center' },
  none: { paddingVertical: 24, fontSize: 15, lineHeight: 21, textAlign: 'center' },
  pane: { flexGrow: 0, flexShrink: 0 },
});

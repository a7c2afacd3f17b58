/*
 * Shows one outlet's attendance office: today, the questions to settle, the staff and the rules.
 * The outer component picks the outlet and mounts the office under its id, so another outlet
 * starts with fresh state. The office reads staff, review items and a week of hours, derives the
 * tab and the open pane from them, and hands both to the frame. One value, `openId`, stands for
 * either an open employee or an open question, and a change made in a pane reloads all three
 * reads.
 */
import { isForOutlet } from '@meradin/domain/outlet/isForOutlet';
import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { ReviewItem } from '@meradin/wire/hr/hours';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { fetchEmployees, fetchHours, fetchReview } from '../../api/hr/office';
import { clockNow } from '../../api/http/serverClock';
import { translateApiError } from '../../api/http/translateApiError';
import { attendanceCounts } from '../../api/outbox/files/attendance';
import { useOutboxValue } from '../../api/outbox/useOutboxValue';
import { useOutletAsSet, useOutlets } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { LoadError } from '../../kit/settings/LoadError';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { useOwnOutlets } from '../../session/useOwnOutlets';
import { openView } from '../../shell/currentView';
import { HoursTable } from './HoursTable';
import { OfficeFrame, type OfficeTab, useHasSide } from './OfficeFrame';
import { PeopleList } from './PeopleList';
import { PersonPane } from './PersonPane';
import { ReviewCards, reviewKey } from './ReviewCards';
import { RulesTab } from './RulesTab';
import { SettlePane } from './SettlePane';
import { TodayList } from './TodayList';
import { useOfficeRead } from './useOffice';
import { useSettledElsewhere } from './useSettledElsewhere';

/**
 * Today and the six days before it.
 */
const WEEK = 7;
/**
 * One shared array, so `items` doesn't change identity between renders while the review has no
 * data.
 */
const NO_ITEMS: readonly ReviewItem[] = [];
/** Nothing is open until somebody chooses it, unlike `null`, which opens the first question. */
const NOTHING = '';
const NONE_WAIT = { pending: 0, refused: 0 };

/** The hours of the people who work here, and what a manager has to settle about them. */
export function EmployeesPanel() {
  const own = useOutletAsSet();
  const mine = useOwnOutlets();
  const outlets = useOutlets().filter(
    ({ id, modules }) => modules?.includes('absensi') && isForOutlet(mine, id),
  );
  const [chosenId, choose] = useState<string | null>(null);
  // A choice that has dropped out of the list falls back to the till's own outlet. That one is
  // shown even if the module is off there, with the rules as its one tab.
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
  const maySee = useCan('hr.attendance.view');
  const mayCorrect = useCan('hr.attendance.correct');
  const isOn = outlet.modules?.includes('absensi') === true;
  // Null until the first tab is decided or somebody picks one.
  const [asked, setTab] = useState<OfficeTab | null>(null);
  // An employee's id, the key of a question, `NOTHING`, or null when nobody has chosen.
  const [openId, setOpenId] = useState<string | null>(null);
  /** The question that opened by itself. */
  const [firstKey, setFirstKey] = useState<string | null>(null);

  const clock = outletClock(outlet);
  const today = businessToday(clockNow(), clock);
  // Oldest first: `at` 0 gives today minus 6, and `at` 6 gives today.
  const days = Array.from({ length: WEEK }, (_, at) => addDays(today, at + 1 - WEEK));
  const staff = useOfficeRead('staff', fetchEmployees);
  // Without the right to see attendance nothing is requested, but the read still resolves, to an
  // empty list, so the code below needs no special case.
  const review = useOfficeRead(`review ${outlet.id}`, async () => (maySee ? fetchReview(outlet.id) : []));
  const hours = useOfficeRead(`hours ${outlet.id} ${today}`, async () =>
    maySee ? fetchHours({ outletId: outlet.id, from: days[0]!, to: today }) : { employees: [] },
  );
  const items = review.data ?? NO_ITEMS;
  const people = hours.data?.employees ?? [];
  // Decided once: what others do meanwhile turns no page.
  if (isOn && !asked && review.data && hours.data) {
    // Set while rendering, which React answers with another render at once; `asked` is then
    // filled, so it doesn't repeat. Open questions come first, then people with hours, then the
    // staff list.
    setTab(items.length > 0 ? 'review' : people.length > 0 ? 'today' : 'people');
  }
  // Until the reads are in, this is a provisional tab with placeholders on it. Where the module is
  // off, `asked` is ignored.
  const tab = isOn ? (asked ?? (maySee ? 'today' : 'people')) : 'rules';
  const reload = () => {
    // One correction can change more than one list, so they are read again together.
    for (const read of [staff, review, hours]) read.reload();
  };
  const hasPane = useHasSide();
  const employee = staff.data?.employees.find(({ id }) => id === openId);
  const withKey = (key: string | null) => items.find((one) => reviewKey(one) === key);
  // On a wide screen the review tab opens a question without being asked. `firstKey` remembers
  // which, so a newer item at the top doesn't take its place; once the remembered item is gone,
  // `items[0]` does, unless `openId` is `NOTHING`. Storing the key during render settles after one
  // pass, as the stored key then finds the same item.
  const unasked =
    hasPane && tab === 'review' && openId !== NOTHING ? (withKey(firstKey) ?? items[0]) : undefined;
  // It stays open when another one comes before it.
  if (unasked && reviewKey(unasked) !== firstKey) setFirstKey(reviewKey(unasked));
  // A question somebody chose goes before the one that opened by itself.
  const item = withKey(openId) ?? unasked;
  // Somebody who may see but not correct gets no pane for a question, though its key still goes to
  // the cards.
  const asksAbout = mayCorrect && !employee ? item : undefined;
  // When another device was first, `NOTHING` stays open. Null would let the next question open in
  // the same place, under a finger about to press. `useCallback` keeps the function the same
  // between renders.
  const elsewhere = useSettledElsewhere(
    asksAbout,
    items,
    useCallback(() => setOpenId(NOTHING), []),
  );
  const about = { outletId: outlet.id, offsetMin: clock.utcOffsetMin };
  // The keys make another person or question mount a new pane, so nothing entered for one carries
  // over to the next.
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
          // With `openId` back at null and the settled item gone after this, a wide screen moves
          // on to the next question.
          reload();
        }}
      />
    )
  );
  // With the module off only the rules remain; without the right to see attendance, people and
  // rules do.
  const tabs = (['today', 'review', 'people', 'rules'] as const)
    .filter((id) => id === 'rules' || (isOn && (maySee || id === 'people')))
    .map((id) => ({
      id,
      label: t(`hr.office.tab.${id}`),
      ...(id === 'review' && items.length > 0 && { count: items.length }),
    }));
  // Functions, so that only the current tab's page is built, and only after its reads have passed
  // the checks below.
  const list = {
    today: () => (
      <>
        {people.length === 0 && (
          <View style={styles.nobody}>
            <SubText style={styles.none}>{t('hr.office.nobody')}</SubText>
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
    // Cards pass the key of a question and the table passes an employee's id; both go through
    // `setOpenId`.
    review: () => (
      <>
        <RefusedNotice />
        {items.length === 0 && <SubText style={styles.none}>{t('hr.office.nothing')}</SubText>}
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
  // What the page can't be drawn without. The rules tab waits for none of them, and a failed staff
  // read doesn't block today or review.
  const reads = tab === 'people' ? [staff] : tab === 'rules' ? [] : [review, hours];
  // An error takes over the page only when there is no data to draw; otherwise the list stays.
  const failed = reads.find(({ data, error }) => error && data === undefined);
  return (
    <OfficeFrame
      outletId={outlet.id}
      outlets={outlets}
      onOutlet={props.onOutlet}
      tabs={tabs}
      tab={tab}
      onTab={(next) => {
        setTab(next);
        // An id left open would carry its pane over to the next tab.
        setOpenId(null);
      }}
      isSideShown={tab !== 'rules'}
      side={pane}
      sideTitle={employee ? employee.name : t('hr.office.tab.review')}
      isAsked={openId !== null}
      onClose={() => setOpenId(null)}
    >
      {failed ? (
        <LoadError message={translateApiError(failed.error, t)} onRetry={reload} />
      ) : reads.some(({ data }) => data === undefined) ? (
        <SkeletonRows rows={8} height={56} />
      ) : (
        list[tab]()
      )}
    </OfficeFrame>
  );
}

/** Punches that the server took from nobody. */
function RefusedNotice() {
  const t = useT();
  const theme = useThemeOnly();
  // The count comes from the outbox and takes no outlet, so it is the same whichever outlet is
  // chosen. At zero the notice draws nothing.
  const { refused } = useOutboxValue(attendanceCounts, NONE_WAIT);
  return (
    refused > 0 && (
      <Press
        onPress={() => openView('sinkron')}
        style={[styles.refused, { backgroundColor: theme.tonesRose.bg }]}
      >
        <Text style={[styles.refusedText, { color: theme.tonesRose.fg }]}>
          {t('hr.review.refusedTpl', { n: refused })}
        </Text>
        <I.Chevron size={20} color={theme.tonesRose.fg} />
      </Press>
    )
  );
}

const styles = StyleSheet.create({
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
});

/*
 * Shows the classes of one day as a list, with the participants of one class beside it or, on a
 * narrow screen, on a page over it. The day shown follows from the picked date, the opened class
 * and the time; it decides which week `useClassWeek` loads, and the list, the sums and the chosen
 * class are all derived from that week on each render. So a `reload` after a change is enough to
 * bring everything up to date. A class requested elsewhere arrives through the `requestedClass`
 * store and is taken from it once.
 */
import { kelasLiveCount } from '@meradin/domain/classes/classRules';
import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { KelasSession } from '@meradin/wire/classes/classes';
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useLocale, useT } from '../i18n/I18nProvider';
import { ChipRow } from '../kit/controls/ChipRow';
import { FilterChip } from '../kit/controls/FilterChip';
import { GhostButton } from '../kit/controls/GhostButton';
import { dayLabel } from '../kit/dates/dayLabel';
import { I } from '../kit/icons/I';
import { PhonePage } from '../kit/phone/PhonePage';
import { SkeletonRows } from '../kit/settings/SkeletonRows';
import { Tray } from '../kit/Tray';
import { SubText } from '../kit/text/Text';
import { useStore } from '../platform/createStore';
import { useCan } from '../session/permissions/useCan';
import { useSession } from '../session/SessionContext';
import { useMinuteNow } from '../sync/useMinuteNow';
import { ClassRow } from './ClassRow';
import { currentClass, dayShown, type FeeOf, type OpenedClass, requestedClass } from './classState';
import { DayOffSheet } from './DayOffSheet';
import { DayStrip } from './DayStrip';
import { Participants } from './Participants';
import { ClassPlans } from './plan/ClassPlans';
import { useClassWeek } from './useClassWeek';

/** Narrower, a class opens as a page. */
const BESIDE_FROM = 760;
/**
 * From here on the list gets 480 instead of 320, and the participants stand in two columns.
 */
const ROOMY_FROM = 1200;

/**
 * The classes of a day, and who comes to them. The one that runs now is open at first. Whoever teaches can look at their
 * own alone; with a `userId`, or without a right to give places, those come first.
 */
export function ClassesView({ userId, feeOf }: { userId?: string; feeOf?: FeeOf }) {
  const t = useT();
  const locale = useLocale();
  const outlet = useTillOutlet();
  const { width } = useWindowDimensions();
  const isBeside = width >= BESIDE_FROM;
  const now = useMinuteNow(true);
  const today = businessToday(now, outletClock(outlet));
  // Null stands for no date picked, which is also how today is kept: a stored date would stay
  // behind when the business day changes.
  const [picked, pick] = useState<string | null>(null);
  const [openClass, open] = useState<OpenedClass | null>(null);
  const [isPlanning, setPlanning] = useState(false);
  const [isDayOff, setDayOff] = useState(false);
  const mayPlan = useCan('kelas.session.manage');
  const mayEnrol = useCan('kelas.enrolment.manage');
  // The session is optional here. Without one the id ends up empty, and `isTheirs` then matches
  // nothing.
  const staffId = useSession({ optional: true })?.session.staffId ?? '';
  const teacherId = userId ?? staffId;
  // Null until one of the two chips is pressed or a class is requested; the default below applies
  // that long.
  const [wanted, showAll] = useState<boolean | null>(null);
  const asked = useStore(requestedClass);
  // Takes over a request once. All classes are switched on because the requested one may be
  // somebody else's and would be filtered out. Clearing the store runs the effect again, which
  // then stops at the first line; without it the same request would be applied again at the next
  // mount.
  useEffect(() => {
    if (!asked) return;
    pick(asked.date);
    open({ ...asked, ends_at: '' });
    showAll(true);
    requestedClass.set(null);
  }, [asked]);
  const day = dayShown({ picked, opened: openClass, today }, now);
  const { monday, sessionsOn, reload } = useClassWeek(outlet?.id ?? '', day);
  const isTheirs = (one: KelasSession) => teacherId !== '' && one.instructor_user_id === teacherId;
  // With a `userId` the chips are there even on a day without own classes; otherwise they need at
  // least one class of this person on the day shown.
  const hasOwn = userId !== undefined || (sessionsOn(day) ?? []).some(isTheirs);
  // The counter looks after everybody; whoever only teaches looks for their own.
  const showsAll = !hasOwn || (wanted ?? (userId === undefined && mayEnrol));
  // Stays undefined until the week has an answer for this day. The list tells the two apart:
  // undefined draws the skeleton, an empty array the line that there are no classes.
  const sessions = sessionsOn(day)?.filter((one) => showsAll || isTheirs(one));
  const held = (sessions ?? []).filter(({ status }) => status === 'scheduled');
  // What the day-off sheet would call off: scheduled classes that start later than now. One that
  // is already running isn't among them.
  const coming = held.filter(({ starts_at }) => Date.parse(starts_at) > now);
  // Looked up by id in the current list instead of using the stored object, so that the
  // participants show reloaded data. It finds nothing when the class is filtered out or belongs to
  // another day.
  const opened = sessions?.find(({ id }) => id === openClass?.id);
  // The fallback to the current class is for the wide layout alone. On a narrow screen it would
  // make the page open by itself and come back after each closing.
  const shown = opened ?? (isBeside && sessions ? currentClass(sessions, now) : undefined);
  // The class in which somebody ticks names stays, also when it ends or is called off meanwhile.
  const hold = () => {
    // Pins a class that was shown only by the fallback. Otherwise the next minute could bring
    // another current class under the finger of whoever is ticking.
    if (shown) open(shown);
    // The handler runs in the capture phase of a touch, and false leaves the touch to the row or
    // button below; true would take it away from them.
    return false;
  };
  // The key makes a fresh component for another class, so that a sheet or person opened in one
  // class doesn't carry over to the next.
  const people = (isPage: boolean) =>
    shown && (
      <Participants
        key={shown.id}
        session={shown}
        now={now}
        isPage={isPage}
        feeOf={feeOf}
        columns={width >= ROOMY_FROM ? 2 : 1}
        onChanged={reload}
      />
    );
  return (
    <View style={styles.view}>
      <Tray
        isPadded
        style={isBeside && { flexGrow: 0, flexShrink: 0, flexBasis: width >= ROOMY_FROM ? 480 : 320 }}
      >
        <DayStrip
          monday={monday}
          day={day}
          today={today}
          onPick={(next) => {
            // Picking today goes back to null, so the view follows the calendar again.
            pick(next === today ? null : next);
            // The opened class has a say in the day shown and belongs to the old one, so it is let
            // go together with the pick.
            open(null);
          }}
        />
        {hasOwn && (
          <ChipRow>
            <FilterChip label={t('kelas.mine')} active={!showsAll} onPress={() => showAll(false)} />
            <FilterChip label={t('kelas.all')} active={showsAll} onPress={() => showAll(true)} />
          </ChipRow>
        )}
        <ScrollView contentContainerStyle={styles.list}>
          {held.length > 0 && (
            <SubText style={styles.sum}>
              {t('kelas.dayTpl', {
                n: held.length,
                people: held.reduce((sum, one) => sum + kelasLiveCount(one), 0),
              })}
            </SubText>
          )}
          {sessions?.map((session) => (
            <ClassRow
              key={session.id}
              session={session}
              now={now}
              feeOf={feeOf}
              isChosen={isBeside && session.id === shown?.id}
              onOpen={() => open(session)}
            />
          )) ?? <SkeletonRows />}
          {sessions?.length === 0 && <SubText style={styles.none}>{t('kelas.noClasses')}</SubText>}
          {mayPlan && coming.length > 0 && (
            <GhostButton onPress={() => setDayOff(true)}>{t('kelas.dayOff')}</GhostButton>
          )}
          {mayPlan && (
            <GhostButton icon={I.Calendar} onPress={() => setPlanning(true)}>
              {t('kelas.plans')}
            </GhostButton>
          )}
        </ScrollView>
      </Tray>
      {isBeside ? (
        <View style={styles.people} onStartShouldSetResponderCapture={hold}>
          {people(false)}
        </View>
      ) : (
        <PhonePage open={shown !== undefined} title={shown?.name ?? ''} onClose={() => open(null)}>
          {people(true)}
        </PhonePage>
      )}
      {isDayOff && (
        <DayOffSheet
          day={dayLabel(day, locale)}
          sessions={coming}
          onChanged={reload}
          onClose={() => setDayOff(false)}
        />
      )}
      {isPlanning && outlet && (
        <ClassPlans outletId={outlet.id} onChanged={reload} onClose={() => setPlanning(false)} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  view: { flex: 1, flexDirection: 'row', minHeight: 0 },
  people: { flex: 1, minWidth: 0, minHeight: 0 },
  list: { gap: 8, paddingBottom: 24 },
  sum: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  none: { paddingVertical: 24, fontSize: 15, lineHeight: 21, textAlign: 'center' },
});

/*
 * Finds another class for somebody and puts them there, in one of two ways: `makeupDays` undefined
 * moves the place, a number adds a make-up place that points to the missed one. The classes are
 * fetched once for a span of days and narrowed to those that fit and have room. A choice first
 * sends what is still waiting in the outbox, then writes, then shows a toast and calls `onDone`. A
 * failure leaves the list open for another try.
 */
import { makeupTargets } from '@meradin/domain/classes/classRules';
import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import type { KelasEnrolment, KelasSession } from '@meradin/wire/classes/classes';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { fetchClasses, makeUpFor, movePlace } from '../api/classes/classes';
import { clockNow } from '../api/http/serverClock';
import { translateApiError } from '../api/http/translateApiError';
import { drain } from '../api/outbox/drain';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { createOnce } from '../api/write/once';
import { useLocale, useT } from '../i18n/I18nProvider';
import { dayLabel } from '../kit/dates/dayLabel';
import { clockAt } from '../kit/format/clock';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Press } from '../kit/Press';
import { Note } from '../kit/settings/Note';
import { SkeletonRows } from '../kit/settings/SkeletonRows';
import { SubText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { classState } from './classState';
import { newPlace } from './classWrites';

/**
 * How many days ahead, counted from today, a place can move.
 */
const MOVE_DAYS = 14;
/**
 * Somebody with one of these statuses is in the class already, so it isn't offered to them; a
 * waiting place counts as well.
 */
const COMES: readonly string[] = ['booked', 'waitlist', 'attended'];

/** Somebody comes another time: instead of this class, or for the lesson of a course that they miss. */
export function OtherClassSheet(props: {
  session: KelasSession;
  place: KelasEnrolment;
  /** How long a lesson can be made up for. Missing: the place moves. */
  makeupDays: number | undefined;
  onDone: () => void;
  onClose: () => void;
}) {
  const { session, place, makeupDays } = props;
  const t = useT();
  const toast = useToast();
  const theme = useThemeOnly();
  const locale = useLocale();
  // Null while loading, an empty array when nothing fits; the sheet shows a skeleton for one and a
  // note for the other.
  const [classes, setClasses] = useState<readonly KelasSession[] | null>(null);
  const [error, setError] = useState<string | null>(null);
  // The id of the class being written. It disables all rows, dims the chosen one and takes away
  // the way to close the sheet.
  const [busyId, setBusy] = useState<string | null>(null);
  // Made once per sheet and kept in state, because a new one on each render would forget the
  // attempts made before.
  const [once] = useState(createOnce);
  const { outlet_id, date } = session;

  useEffect(() => {
    const today = businessToday(clockNow(), outletClock(getTillOutlet()));
    const isMove = makeupDays === undefined;
    // A move looks 14 days ahead of today. A make-up counts from the later of today and the class:
    // with 30 days, a class 5 days from now gives a span up to 35 days from today, one 5 days ago
    // a span up to 30. `??` lets a `makeupDays` of 0 stand.
    const until = addDays(isMove || today > date ? today : date, makeupDays ?? MOVE_DAYS);
    // Belongs to this run of the effect. An answer that comes after the sheet has closed, or after
    // the inputs changed, is dropped instead of replacing newer classes.
    let isOver = false;
    const load = async () => {
      const coming = await fetchClasses(outlet_id, today, until);
      if (isOver) return;
      // A move stays within the same kind of class and leaves out the class itself, whatever isn't
      // scheduled and whatever is in conflict. What may stand in for a missed lesson is decided by
      // `makeupTargets`.
      const fits = isMove
        ? coming.filter(
            ({ id, status, conflicted, class_item_id }) =>
              id !== session.id &&
              status === 'scheduled' &&
              !conflicted &&
              class_item_id === session.class_item_id,
          )
        : makeupTargets(session, coming, makeupDays);
      // Applies to both ways: the class hasn't begun, isn't full, and doesn't have this customer
      // yet. The time is read again here, since the fetch may have taken a while.
      const isFree = (one: KelasSession) =>
        Date.parse(one.starts_at) > clockNow() &&
        !classState(one, clockNow()).isFull &&
        !one.enrolments.some(
          ({ customer_id, status }) => customer_id === place.customer_id && COMES.includes(status),
        );
      setClasses(fits.filter(isFree));
    };
    load().catch((failure) => isOver || setError(translateApiError(failure, t)));
    return () => {
      isOver = true;
    };
  }, [session, place, makeupDays, outlet_id, date, t]);

  const choose = async (target: KelasSession) => {
    // The id of the missed place is named for the field it fills in the make-up request.
    const { customer_id, id: makeup_of } = place;
    setBusy(target.id);
    setError(null);
    try {
      // What was said of this place has to be known before another one stands for it.
      await drain();
      // The target's id is the key, so another try at the same class is the same write to `once`,
      // while a different class is a write of its own.
      await once(target.id, (client_event_id) =>
        makeupDays === undefined
          ? movePlace(target.id, place.id, client_event_id)
          : makeUpFor(target.id, {
              ...newPlace({ customer_id, access: 'kursus' }),
              client_event_id,
              makeup_of,
            }),
      );
      toast.show(t('kelas.other.doneTpl', { name: place.name, when: whenOf(target, locale) }), {
        tone: 'success',
      });
      props.onDone();
    } catch (failure) {
      setError(translateApiError(failure, t));
      // Freed on failure only. After success the rows stay disabled, so that no second class can
      // be chosen while the sheet is going away.
      setBusy(null);
    }
  };

  return (
    <ModalSheet
      title={t(makeupDays === undefined ? 'kelas.place.move' : 'kelas.place.findMakeup')}
      subtitle={`${place.name}, ${session.name}`}
      width={480}
      onClose={busyId ? undefined : props.onClose}
    >
      {classes?.map((one) => {
        // Worked out per class for the number on the right: 8 taken of 12 reads "8/12", and a
        // class with a capacity of 0, which has no limit, shows just 8.
        const { taken } = classState(one, clockNow());
        return (
          <Press
            key={one.id}
            disabled={busyId !== null}
            onPress={() => void choose(one)}
            style={[styles.row, { borderColor: theme.rowRule }, busyId === one.id && styles.busy]}
          >
            <View style={styles.what}>
              <Text style={styles.when}>{whenOf(one, locale)}</Text>
              <SubText numberOfLines={1} style={styles.about}>
                {[one.name, one.instructor_name].filter(Boolean).join(', ')}
              </SubText>
            </View>
            <Text style={styles.when}>{one.capacity > 0 ? `${taken}/${one.capacity}` : taken}</Text>
          </Press>
        );
      })}
      {place.order_id && classes?.some((one) => one.instructor_staff_id !== session.instructor_staff_id) && (
        <Note>{t('kelas.paidCommission', { n: 1 })}</Note>
      )}
      {classes?.length === 0 && <Note>{t('kelas.other.none')}</Note>}
      {!classes && !error && <SkeletonRows />}
      {error && <Note tone="danger">{error}</Note>}
    </ModalSheet>
  );
}

/**
 * Used for the rows and for the toast, so that both name a class the same way.
 */
const whenOf = ({ date, starts_at }: KelasSession, locale: string): string =>
  `${dayLabel(date, locale)}, ${clockAt(starts_at, locale)}`;

const styles = StyleSheet.create({
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  busy: { opacity: 0.5 },
  what: { flex: 1, minWidth: 0, gap: 2 },
  when: { fontSize: 16, lineHeight: 22, fontWeight: '600', fontVariant: ['tabular-nums'] },
  about: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
});

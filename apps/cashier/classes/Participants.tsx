/*
 * Shows who has a place in a class and who waits, and lets staff tick them in, add somebody, take
 * payment or open a sheet. The lists are derived from `session` on each render, while the local
 * state only says which person or sheet is open. Ticking and the button for everybody both go
 * through `come`, which prints and then marks. Rights and the phase of the class decide which of
 * these actions are offered, and the sheets report back through `onChanged`.
 */
import type { KelasEnrolment, KelasSession } from '@meradin/wire/classes/classes';
import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { fmtNum } from '../kit/format/money';
import { I } from '../kit/icons/I';
import { useOneAtATime } from '../kit/load/oneAtATime';
import { SubText } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useRights } from '../session/permissions/useCan';
import { AddSheet } from './AddSheet';
import { ClassHead } from './ClassHead';
import { ClassSheet } from './ClassSheet';
import { classState, type FeeOf } from './classState';
import { markPlaces } from './classWrites';
import { PlaceRow } from './PlaceRow';
import { PlaceSheet } from './PlaceSheet';
import { printSessions } from './printSessions';
import { usePaidWith } from './useClassAccess';
import { useEnrol } from './useEnrol';
import { placeSum, usePayForClass } from './usePayForClass';
import { WaitingList } from './WaitingList';

/**
 * Null means that no package is counted; a package with 0 left still counts as one.
 */
const hasPackage = ({ sessions_left }: KelasEnrolment) => sessions_left !== null;
/**
 * For these kinds of access, paying is offered in the person's sheet; a `drop_in` has its button
 * in the row instead.
 */
const PAID_AHEAD: readonly string[] = ['member', 'paket'];
/**
 * Statuses that get a row among the places. An excused or absent person stays visible here, while
 * `waitlist` has its own list.
 */
const HOLDS: readonly string[] = ['booked', 'attended', 'no_show', 'excused'];

/** Who comes to a class. Everybody keeps their row, whatever becomes of them. */
export function Participants(props: {
  session: KelasSession;
  now: number;
  columns: 1 | 2;
  /** The page has the title already. */
  isPage: boolean;
  feeOf?: FeeOf | undefined;
  onChanged: () => void;
}) {
  const { session, now, columns } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const [opened, open] = useState<KelasEnrolment | null>(null);
  // One value for two sheets, so adding somebody and editing the class can't be open together.
  const [sheet, setSheet] = useState<'person' | 'class' | null>(null);
  const may = useRights();
  const mayPlan = may('kelas.session.manage');
  const paidWith = usePaidWith();
  const { isOpen, isFull, phase } = classState(session, now);

  const byName = (one: KelasEnrolment, other: KelasEnrolment) => one.name.localeCompare(other.name, locale);
  // Copies with the means of payment added. The lists below are filtered from these into new
  // arrays, so sorting them leaves the order in `session` alone.
  const enrolments = session.enrolments.map((place) => ({ ...place, paid_with: paidWith(place) }));
  const places = enrolments.filter(({ status }) => HOLDS.includes(status)).sort(byName);
  // In the order in which they began to wait: `status_at` is compared as text, which puts the
  // earliest first as long as the times share one format.
  const waiting = enrolments
    .filter(({ status }) => status === 'waitlist')
    .sort((one, other) => one.status_at.localeCompare(other.status_at));
  // Those the button for everybody will mark. Whoever is a no-show or excused isn't in it and has
  // to be ticked on their own row.
  const left = places.filter(({ status }) => status === 'booked');
  // The right alone isn't enough: a class that was called off takes nobody, and its waiting list
  // loses the way to let people in.
  const mayEnrol = may('kelas.enrolment.manage') && phase !== 'called_off';
  // Whoever teaches takes in who stands there; the rest is for the counter.
  const mayTakeIn = isOpen && may('kelas.attendance.record');

  const { canPay, pay } = usePayForClass(session);
  const { add, letIn, mayTry } = useEnrol(session, { isFull, mayEnrol });
  // Takes one person or many. Printing starts before the marking, from the places as they were
  // passed in, still with their old status.
  const come = (here: readonly KelasEnrolment[]) => {
    printSessions(session, here);
    const ids = here.map(({ id }) => id);
    return markPlaces(session, ids, 'attended');
  };
  // Wraps only the button for everybody; a tick on a single row calls `come` directly, so rows
  // don't wait for each other.
  const comeAll = useOneAtATime(come);
  // The person as the class has them now, so that an open sheet follows a change of status. If
  // they are no longer in the list, the one that was tapped keeps the sheet from vanishing.
  const shown = opened && (session.enrolments.find(({ id }) => id === opened.id) ?? opened);

  // A tick goes both ways: attended goes back to booked without printing, and any other status
  // goes through `come`. Outside the open time there is no `onTick`, but the row can still be
  // opened. A place without a customer has no fee to look up.
  const row = (place: KelasEnrolment) => (
    <PlaceRow
      key={place.id}
      place={place}
      fee={place.customer_id ? props.feeOf?.(place.customer_id, session.class_item_id) : null}
      onTick={
        isOpen
          ? () =>
              void (place.status === 'attended' ? markPlaces(session, [place.id], 'booked') : come([place]))
          : undefined
      }
      onOpen={() => open(place)}
    >
      {place.access === 'drop_in' && canPay(place) && (
        <GhostButton onPress={() => pay(place)}>
          {t('kelas.payTpl', { amount: fmtNum(placeSum(session, place)) })}
        </GhostButton>
      )}
    </PlaceRow>
  );
  return (
    <View style={styles.pane}>
      <ScrollView contentContainerStyle={styles.body}>
        <ClassHead
          session={session}
          now={now}
          isPage={props.isPage}
          mayPlan={mayPlan}
          onEdit={() => setSheet('class')}
          onChanged={props.onChanged}
        />
        {places.length === 0 && phase !== 'called_off' && (
          <SubText style={styles.about}>{t('kelas.nobody')}</SubText>
        )}
        <PlaceColumns places={places} columns={columns} row={row} />
        {waiting.length > 0 && (
          <WaitingList
            places={waiting}
            columns={columns}
            onOpen={open}
            onLetIn={mayEnrol ? letIn : undefined}
          />
        )}
      </ScrollView>
      {(mayEnrol || mayTakeIn) && (
        <View style={[styles.foot, { borderColor: theme.rowRule }]}>
          <GhostButton icon={I.UserPlus} onPress={() => setSheet('person')}>
            {t('kelas.add')}
          </GhostButton>
          {isOpen && left.length > 0 && (
            <PrimaryCta
              label={t('kelas.markTpl', { n: left.length })}
              onPress={() => void comeAll(left)}
              style={styles.main}
            />
          )}
        </View>
      )}
      {sheet === 'person' && (
        <AddSheet
          session={session}
          hint={isFull ? t(mayEnrol ? 'kelas.fullHint' : 'kelas.fullTakesIn') : undefined}
          mayTry={mayTry}
          onAdd={(somebody, said) => {
            // `add` may give no place, and then there is nothing to pay for. Otherwise payment
            // starts at once with the new id, because `session` may not hold this person yet.
            const place = add(somebody, said);
            if (place && said === 'pays') {
              pay({ id: place.id, customer_id: somebody.id, name: somebody.name });
            }
          }}
          onClose={() => setSheet(null)}
        />
      )}
      {sheet === 'class' && (
        <ClassSheet session={session} onChanged={props.onChanged} onClose={() => setSheet(null)} />
      )}
      {shown && (
        <PlaceSheet
          session={session}
          isOpen={isOpen}
          mayEnrol={mayEnrol}
          place={shown}
          onPay={
            PAID_AHEAD.includes(shown.access) && canPay(shown)
              ? () => {
                  // The sheet is closed before payment starts, so that the two don't lie on top of
                  // each other.
                  open(null);
                  pay(shown, { paketDeclined: true });
                }
              : undefined
          }
          onChanged={props.onChanged}
          onClose={() => open(null)}
        />
      )}
    </View>
  );
}

/** Their names, down the left column and then down the right one. */
function PlaceColumns(props: {
  places: readonly KelasEnrolment[];
  columns: 1 | 2;
  /**
   * Drawn by the parent, which knows the rights and the actions; this component only divides the
   * places.
   */
  row: (place: KelasEnrolment) => ReactNode;
}) {
  const { places, columns, row } = props;
  const t = useT();
  // The left column gets the odd one: 7 names give 4 and 3. Because the places come sorted, the
  // alphabet runs down the left and goes on at the right.
  const half = columns === 2 ? Math.ceil(places.length / 2) : places.length;
  const halves = columns === 2 ? [places.slice(0, half), places.slice(half)] : [places];
  // If anybody in the class has a package, both columns get the label line. A column without one
  // gets a blank of the same height, so that the rows stay level.
  return (
    <View style={styles.columns}>
      {halves.map((half) => (
        <View key={half === halves[0] ? 'left' : 'right'} style={styles.column}>
          {places.some(hasPackage) && (
            <SubText style={[styles.label, styles.leftLabel]}>
              {half.some(hasPackage) ? t('kelas.left') : ' '}
            </SubText>
          )}
          {half.map(row)}
        </View>
      ))}
    </View>
  );
}

/**
 * The list scrolls and the foot stands below it, so the buttons stay in reach however many people
 * come.
 */
const styles = StyleSheet.create({
  pane: { flex: 1, minWidth: 0, minHeight: 0 },
  body: { padding: 16, paddingHorizontal: 24, gap: 12 },
  about: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  leftLabel: { textAlign: 'right' },
  columns: { flexDirection: 'row', gap: 24 },
  column: { flex: 1, minWidth: 0 },
  foot: {
    flexDirection: 'row',
    justifyContent: 'flex-end',
    gap: 8,
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderTopWidth: 1,
  },
  main: { flex: 1, maxWidth: 360 },
});

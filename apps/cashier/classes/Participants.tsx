import type { KelasEnrolment, KelasSession, NewKelasEnrolment } from '@meradin/wire/classes/classes';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { ItemChoice } from '../cart/newLine';
import { useCatalog } from '../catalog/useCatalog';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { clockAt } from '../kit/format/clock';
import { fmtNum } from '../kit/format/money';
import { I } from '../kit/icons/I';
import { useOneAtATime } from '../kit/load/oneAtATime';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { roadToTill } from '../packs/roadToTill';
import { useStore } from '../platform/createStore';
import { useRights } from '../session/permissions/useCan';
import { AddSheet, type Said, type Somebody } from './AddSheet';
import { ClassHead } from './ClassHead';
import { ClassSheet } from './ClassSheet';
import { classState, type FeeOf } from './classState';
import { comeWithoutPlace, enrolInClass, markPlaces, newPlace } from './classWrites';
import { PlaceRow } from './PlaceRow';
import { PlaceSheet } from './PlaceSheet';
import { printSessions } from './printSessions';
import { type PlaceAccess, useClassAccess, usePaidWith } from './useClassAccess';
import { WaitingList } from './WaitingList';

/** Pays for this class alone. */
const ONCE: PlaceAccess = { place: { access: 'drop_in' }, paidWith: '', sessionsLeft: null };
const hasPackage = ({ sessions_left }: KelasEnrolment) => sessions_left !== null;
const PAID_AHEAD: readonly string[] = ['member', 'paket'];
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
  const toast = useToast();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const [opened, open] = useState<KelasEnrolment | null>(null);
  const [sheet, setSheet] = useState<'person' | 'class' | null>(null);
  const may = useRights();
  const mayPlan = may('kelas.session.manage');
  const accessFor = useClassAccess(session);
  const paidWith = usePaidWith();
  const toTill = useStore(roadToTill);
  const { knownItemsById } = useCatalog();
  const { isOpen, isFull, phase } = classState(session, now);

  const byName = (one: KelasEnrolment, other: KelasEnrolment) => one.name.localeCompare(other.name, locale);
  const enrolments = session.enrolments.map((place) => ({ ...place, paid_with: paidWith(place) }));
  const places = enrolments.filter(({ status }) => HOLDS.includes(status)).sort(byName);
  const waiting = enrolments
    .filter(({ status }) => status === 'waitlist')
    .sort((one, other) => one.status_at.localeCompare(other.status_at));
  const left = places.filter(({ status }) => status === 'booked');
  const item = knownItemsById.get(session.class_item_id);
  const mayEnrol = may('kelas.enrolment.manage') && phase !== 'called_off';
  // Whoever teaches takes in who stands there; the rest is for the counter.
  const mayTakeIn = isOpen && may('kelas.attendance.record');

  /** Answers their place, unless they wait for one. */
  const enrol = (
    { id, name }: Somebody,
    into: { over_capacity?: true } = {},
    access = id ? accessFor(id) : ONCE,
  ): NewKelasEnrolment | null => {
    const body = newPlace({ ...access.place, ...into, ...(id ? { customer_id: id } : { guest_name: name }) });
    const names = { name, paid_with: access.paidWith, sessions_left: access.sessionsLeft };
    if (!mayEnrol) {
      void comeWithoutPlace(session, { ...body, over_capacity: true }, () => names);
      return body;
    }
    const waits = isFull && !into.over_capacity;
    void enrolInClass(session, { ...body, ...(waits && { waitlist: true }) }, () => names);
    if (waits) toast.show(t('kelas.waitsTpl', { name }), { tone: 'warn' });
    return waits ? null : body;
  };
  /** Whoever was asked has said whether they try it or pay; the others have paid ahead, or owe it. */
  const add = (somebody: Somebody, said?: Said) => {
    const place = enrol(
      somebody,
      {},
      said && (said === 'tries' ? { ...ONCE, place: { access: 'trial' } } : ONCE),
    );
    if (place && said === 'pays') pay({ id: place.id, customer_id: somebody.id, name: somebody.name });
  };
  const pay = (
    place: Pick<KelasEnrolment, 'id' | 'customer_id' | 'name'>,
    more?: Pick<ItemChoice, 'paketDeclined'>,
  ) => {
    if (!item) return;
    const label = t('kelas.lineTpl', { name: session.name, time: clockAt(session.starts_at, locale) });
    const kelas = { sessionId: session.id, enrolmentId: place.id, label };
    const { instructor_staff_id: staffId, instructor_name: name } = session;
    const people = staffId ? [{ staffId, name, kind: 'utama' } as const] : undefined;
    toTill?.({ customerId: place.customer_id, name: place.name }, item, {
      kelas,
      ...(people && { people }),
      ...more,
    });
  };
  const come = (here: readonly KelasEnrolment[]) => {
    printSessions(session, here);
    const ids = here.map(({ id }) => id);
    return markPlaces(session, ids, 'attended');
  };
  const comeAll = useOneAtATime(come);
  const canPay = (place: KelasEnrolment) =>
    !place.order_id &&
    place.status !== 'no_show' &&
    place.status !== 'excused' &&
    item &&
    !item.member &&
    toTill;

  const shown = opened && (session.enrolments.find(({ id }) => id === opened.id) ?? opened);

  const half = columns === 2 ? Math.ceil(places.length / 2) : places.length;
  const halves = columns === 2 ? [places.slice(0, half), places.slice(half)] : [places];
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
          {t('kelas.payTpl', { amount: fmtNum(session.price_minor) })}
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
          <Text style={[styles.about, { color: theme.textSub }]}>{t('kelas.nobody')}</Text>
        )}
        <View style={styles.columns}>
          {halves.map((half) => (
            <View key={half === halves[0] ? 'left' : 'right'} style={styles.column}>
              {places.some(hasPackage) && (
                <Text style={[styles.label, styles.leftLabel, { color: theme.textSub }]}>
                  {half.some(hasPackage) ? t('kelas.left') : ' '}
                </Text>
              )}
              {half.map(row)}
            </View>
          ))}
        </View>
        {waiting.length > 0 && (
          <WaitingList
            places={waiting}
            columns={columns}
            onOpen={open}
            onLetIn={
              mayEnrol
                ? (place) => {
                    const { customer_id: id, name, access, membership_id, lot_id, sessions_left } = place;
                    enrol(
                      { id, name },
                      { over_capacity: true },
                      {
                        place: {
                          access,
                          ...(membership_id && { membership_id }),
                          ...(lot_id && { lot_id }),
                        },
                        paidWith: place.paid_with,
                        sessionsLeft: sessions_left,
                      },
                    );
                  }
                : undefined
            }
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
          mayTry={(id) => mayEnrol && accessFor(id).place.access === 'trial'}
          onAdd={add}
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

import type { FloorTable } from '@meradin/wire/tables/tables';
import { type ComponentType, type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { saveBooking } from '../api/booking/paidBookings';
import { changeReservation, createReservation, refreshReservationsCache } from '../api/booking/reservations';
import { useReservations } from '../api/booking/useGuestLists';
import { createWaitlistEntry } from '../api/booking/waitlist';
import { clockNow } from '../api/http/serverClock';
import { translateApiError } from '../api/http/translateApiError';
import { outletUtcOffsetMin } from '../api/outlet/outlets';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { CountStepper } from '../kit/controls/CountStepper';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { SelectChip } from '../kit/controls/SelectChip';
import { MonthGrid } from '../kit/dates/MonthGrid';
import { FormPart } from '../kit/form/FormPart';
import { TextField } from '../kit/form/TextField';
import { outletClockAt, parseClock } from '../kit/format/clock';
import { useOneAtATime } from '../kit/load/oneAtATime';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { needShift } from '../shift/needShift';
import { changeDesk, DEFAULT_HOLD_MIN, desk, type GuestDraft, siteRequestBooked } from './desk';
import { tablesFor } from './guestLists';
import { dayOfOutlet, dayText, halfHoursOf, onDay } from './outletDays';
import { type Taken, TakenTable, takenIn } from './TakenTable';

const SIZES = [1, 2, 3, 4, 5, 6, 7, 8];
const DAYS = [0, 1, 2, 3, 4, 5, 6];
const YEAR = 365;
const LAST_GUESTS_MIN = 60;
const [OPENS, CLOSES] = ['10:00', '22:00'];
const NEXT_HOURS = 18;
const SHOWN_TABLES = 5;

export interface GuestFormProps {
  draft: GuestDraft;
  tables: readonly FloorTable[];
  /** Where not all places are alike: only another of the same kind can stand in for one. */
  kindOf?: ((tableId: string) => string) | undefined;
  /** What is asked beside about a place that is rented by the hour. */
  UnitPart?:
    | ComponentType<{
        draft: GuestDraft;
        tableId: string;
        onChange: (next: Partial<GuestDraft>) => void;
      }>
    | undefined;
}

/** Writes guests down while they are still on the phone. */
export function GuestForm({ draft, tables, kindOf = () => '', UnitPart }: GuestFormProps) {
  const t = useT();
  const toast = useToast();
  const { tonesRose } = useThemeOnly();
  const [problem, setProblem] = useState<string | null>(null);
  const [taken, setTaken] = useState<Taken | null>(null);
  const [isSaving, setSaving] = useState(false);
  const change = (next: Partial<GuestDraft>) => {
    setProblem(null);
    setTaken(null);
    changeDesk({ draft: { ...draft, ...next } });
  };
  const [outletId] = tables.map(({ outlet_id }) => outlet_id);
  const isReservation = draft.kind === 'reservation';
  const isUnit = isReservation && UnitPart && draft.tableId !== null && kindOf(draft.tableId) !== '';
  const close = () => changeDesk({ draft: null });

  const save = useOneAtATime(async (tableId: string | null) => {
    const { clientEventId: client_event_id, at, id } = draft;
    const contact_name = draft.name.trim();
    if (!outletId) return;
    if (!contact_name) return setProblem(t('reservasi.form.missingName'));
    if (isReservation && !at) return setProblem(t('reservasi.form.missingTime'));
    const guests = {
      client_event_id,
      contact_name,
      party_size: draft.size,
      contact_phone: draft.phone.trim(),
      note: draft.note.trim(),
    };
    setSaving(true);
    try {
      if (at && isReservation) {
        const payment = isUnit ? draft.deposit?.payment : undefined;
        const promise = {
          ...guests,
          reserved_for: new Date(at).toISOString(),
          table_id: tableId,
          ...(isUnit && { hold_minutes: draft.minutes ?? DEFAULT_HOLD_MIN }),
        };
        const { siteRequestId: site_request_id } = draft;
        const body = { ...promise, outlet_id: outletId, payment, site_request_id };
        // Money goes into a drawer that somebody has counted.
        if (payment && !(await needShift())) return;
        await (payment
          ? saveBooking({ clientEventId: client_event_id, id, body })
          : id
            ? changeReservation(id, promise)
            : createReservation({ ...promise, outlet_id: outletId, site_request_id }));
        if (site_request_id) siteRequestBooked(site_request_id);
      } else await createWaitlistEntry({ ...guests, outlet_id: outletId });
      // Somebody may have begun with the next guests while the server was asked.
      if (desk.get().draft?.clientEventId === client_event_id) close();
      const said = isReservation ? 'reservasi.savedTpl' : 'reservasi.waitingSavedTpl';
      toast.show(t(said, { name: contact_name }), { tone: 'success' });
    } catch (error) {
      const quicker = takenIn(error, tableId);
      // What is saved next is what the form shows: no table is chosen any more.
      const typed = desk.get().draft;
      if (quicker && typed) changeDesk({ draft: { ...typed, tableId: null } });
      setTaken(quicker);
      setProblem(quicker ? null : translateApiError(error, t));
      // Whoever was quicker may have the table: show what is left.
      void refreshReservationsCache(outletId);
    } finally {
      setSaving(false);
    }
  });

  const title = draft.id ? 'reservasi.edit' : isReservation ? 'reservasi.new' : 'reservasi.newWaiting';
  return (
    <ModalSheet
      open
      title={t(title)}
      width={560}
      avoidKeyboard
      onClose={isSaving ? undefined : close}
      footer={
        <View style={styles.foot}>
          {problem && (
            <Text role="alert" style={[styles.problem, { color: tonesRose.fg }]}>
              {problem}
            </Text>
          )}
          {taken && outletId && (
            <TakenTable
              taken={taken}
              draft={draft}
              outletId={outletId}
              tables={tables.filter(({ id }) => kindOf(id) === kindOf(taken.tableId))}
              onTake={(tableId) => {
                change({ tableId });
                void save(tableId);
              }}
            />
          )}
          <SaveButton
            draft={draft}
            outletId={outletId}
            busy={isSaving}
            onPress={() => void save(draft.tableId)}
          />
        </View>
      }
    >
      <View style={styles.names}>
        <View style={styles.field}>
          <TextField
            testID="guest-name"
            placeholder={t('reservasi.form.name')}
            accessibilityLabel={t('reservasi.form.name')}
            purpose="personName"
            autoFocus={!draft.id}
            value={draft.name}
            onChangeText={(name) => change({ name })}
          />
        </View>
        <View style={styles.field}>
          <TextField
            placeholder={t('reservasi.form.phone')}
            accessibilityLabel={t('reservasi.form.phone')}
            keyboardType="phone-pad"
            value={draft.phone}
            onChangeText={(phone) => change({ phone })}
          />
        </View>
      </View>
      <FormPart label={t('reservasi.form.size')}>
        <View style={styles.chips}>
          {SIZES.map((size) => (
            <SelectChip
              key={size}
              label={String(size)}
              selected={draft.size === size}
              onPress={() => change({ size })}
            />
          ))}
          {draft.size > SIZES.length ? (
            <CountStepper count={draft.size} min={1} max={999} onChange={(size) => change({ size })} />
          ) : (
            <SelectChip
              label={`${SIZES.length + 1}+`}
              accessibilityLabel={t('reservasi.form.more', { n: SIZES.length + 1 })}
              selected={false}
              onPress={() => change({ size: SIZES.length + 1 })}
            />
          )}
        </View>
      </FormPart>
      {isReservation && outletId && <When draft={draft} outletId={outletId} onChange={change} />}
      {isReservation && outletId && (
        <Where draft={draft} outletId={outletId} tables={tables} onChange={change} />
      )}
      {isUnit && draft.tableId && <UnitPart draft={draft} tableId={draft.tableId} onChange={change} />}
      <TextField
        placeholder={t('reservasi.form.note')}
        accessibilityLabel={t('reservasi.form.note')}
        value={draft.note}
        onChangeText={(note) => change({ note })}
      />
    </ModalSheet>
  );
}

function SaveButton(props: { draft: GuestDraft; outletId?: string; busy: boolean; onPress: () => void }) {
  const t = useT();
  const locale = langToLocale(useCurrentLang());
  const { at } = props.draft;
  const offset = outletUtcOffsetMin(props.outletId ?? '');
  const time = at && outletClockAt(at, offset, locale);
  return (
    <PrimaryCta
      testID="guest-save"
      label={time ? t('reservasi.form.saveAt', { time }) : t('common.save')}
      busy={props.busy}
      onPress={props.onPress}
    />
  );
}

interface PartProps {
  draft: GuestDraft;
  outletId: string;
  onChange: (next: Partial<GuestDraft>) => void;
}

function When({ draft, outletId, onChange }: PartProps) {
  const t = useT();
  const locale = langToLocale(useCurrentLang());
  const offset = outletUtcOffsetMin(outletId);
  // The half hours must not move under the finger.
  const [now] = useState(clockNow);
  const [hasMonth, setMonth] = useState(draft.day >= DAYS.length);
  const [hasAllHours, setAllHours] = useState(false);
  const pickDay = (day: number) => onChange({ day, at: draft.at && onDay(draft.at, day, now, offset) });

  const hours = halfHoursOf(draft.day, now, offset);
  const { opens_at = OPENS, closes_at = CLOSES } = useTillOutlet() ?? {};
  // Who never closes is asked for the hours to come, or for those of the day.
  const isAlwaysOpen = opens_at === closes_at;
  const usual = hours.filter((at, next) => {
    if (isAlwaysOpen && draft.day === 0) return at === draft.at || next < NEXT_HOURS;
    const minute = (at / 60_000 + offset) % 1_440;
    const [from, to] = isAlwaysOpen ? [OPENS, CLOSES] : [opens_at, closes_at];
    const isOpen = minute >= minuteOf(from) && minute <= minuteOf(to) - LAST_GUESTS_MIN;
    return at === draft.at || isOpen;
  });
  const shown = hasAllHours || usual.length === 0 ? hours : usual;
  return (
    <>
      <FormPart label={t('reservasi.form.day')}>
        <Row>
          {DAYS.map((day) => (
            <SelectChip
              key={day}
              label={dayOfOutlet(day, now, offset, locale, t)}
              selected={!hasMonth && draft.day === day}
              onPress={() => {
                setMonth(false);
                pickDay(day);
              }}
            />
          ))}
          <SelectChip
            label={t('reservasi.form.otherDay')}
            selected={hasMonth}
            onPress={() => setMonth(true)}
          />
        </Row>
        {hasMonth && (
          <MonthGrid
            from={dayText(draft.day, now, offset)}
            to={dayText(draft.day, now, offset)}
            earliest={dayText(0, now, offset)}
            today={dayText(YEAR, now, offset)}
            onPick={(day) => pickDay((Date.parse(day) - Date.parse(dayText(0, now, offset))) / 86_400_000)}
          />
        )}
      </FormPart>
      <FormPart label={t('reservasi.form.time')}>
        <View style={styles.chips}>
          {shown.map((at) => (
            <SelectChip
              key={at}
              label={outletClockAt(at, offset, locale)}
              selected={draft.at === at}
              onPress={() => onChange({ at })}
              style={styles.hour}
            />
          ))}
          {shown.length < hours.length && (
            <SelectChip
              label={t('reservasi.form.otherTime')}
              selected={false}
              onPress={() => setAllHours(true)}
            />
          )}
        </View>
      </FormPart>
    </>
  );
}

function Where({ draft, outletId, tables, onChange }: PartProps & { tables: readonly FloorTable[] }) {
  const t = useT();
  const reservations = useReservations(outletId) ?? [];
  const [hasAll, setAll] = useState(false);
  const party = { at: draft.at ?? clockNow(), size: draft.size, reservationId: draft.id };
  const fitting = tablesFor(tables, party, reservations);
  const all = tablesFor(tables, { ...party, size: 0 }, reservations);
  const chosen = all.find(({ id }) => id === draft.tableId);
  const first = fitting.slice(0, SHOWN_TABLES);
  const shown = hasAll ? all : chosen && !first.includes(chosen) ? [chosen, ...first] : first;
  return (
    <FormPart label={t('reservasi.form.table')}>
      <View style={styles.chips}>
        <SelectChip
          label={t('reservasi.form.later')}
          selected={!chosen}
          onPress={() => onChange({ tableId: null })}
        />
        {shown.map(({ id, code }) => (
          <SelectChip
            key={id}
            label={code}
            accessibilityLabel={t('sellCart.tableTpl', { code })}
            selected={id === draft.tableId}
            onPress={() => onChange({ tableId: id })}
          />
        ))}
        {shown.length < all.length && (
          <SelectChip label={t('reservasi.form.otherTables')} selected={false} onPress={() => setAll(true)} />
        )}
      </View>
    </FormPart>
  );
}

const minuteOf = (clock: string): number => {
  const { h, m } = parseClock(clock) ?? { h: 0, m: 0 };
  return h * 60 + m;
};

const Row = ({ children }: { children: ReactNode }) => (
  <ScrollView
    horizontal
    showsHorizontalScrollIndicator={false}
    keyboardShouldPersistTaps="handled"
    contentContainerStyle={styles.row}
  >
    {children}
  </ScrollView>
);

const styles = StyleSheet.create({
  names: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginBottom: 20 },
  field: { flexGrow: 1, flexBasis: 220 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  row: { gap: 8 },
  hour: { width: 74, paddingHorizontal: 4 },
  foot: { flex: 1, gap: 8 },
  problem: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});

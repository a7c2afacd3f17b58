/*
 * Puts together the form for a new visit and decides which parts of it stand open. The draft lives
 * in the store of `bookingDraft`, and the plan comes in from the parent, so an edit changes the
 * draft and returns as new props. Services come first: while the list is open, the hours, the
 * deposit and the note are hidden. The foot stays in place, and its button either names what is
 * still missing or saves the chosen plan.
 */
import { startsOutside, takenTimes } from '@meradin/domain/booking/day/plan';
import { shownName } from '@meradin/domain/booking/day/types';
import { serviceBookingDayWindow } from '@meradin/domain/booking/dayWindow';
import { creditOf } from '@meradin/domain/booking/samePerson';
import { pickName } from '@meradin/domain/catalog/localizedName';
import { localIDPhone } from '@meradin/domain/contact/localIDPhone';
import { normalizeIDPhone } from '@meradin/domain/contact/normalizeIDPhone';
import type { BookingCredit } from '@meradin/wire/booking/bookings';
import { type ReactNode, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ShownDay } from '../../api/booking/bookingOverlay';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { FormPart } from '../../kit/form/FormPart';
import { TextField } from '../../kit/form/TextField';
import { clockOfMinute } from '../../kit/format/clock';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { ProblemText } from '../../kit/text/ProblemText';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import type { TextInputHandle } from '../../kit/text/TextInput';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { useHoldUpdate } from '../../shell/update/restPoints';
import { FirstStaff } from '../schedule/FirstStaff';
import { longDay, shortDay } from '../schedule/outletDay';
import { PaperFrame } from '../schedule/PaperFrame';
import {
  type BookingDraft,
  changeBooking,
  dropBooking,
  isTyped,
  linesOf,
  takeUpLeft,
  totalOf,
  useLeftBooking,
} from './bookingDraft';
import { ContactPart } from './ContactPart';
import { DepositPart } from './DepositPart';
import { GuestPart } from './GuestPart';
import { HourPart } from './HourPart';
import { LostHourPart } from './LostHourPart';
import { QuestionRow } from './QuestionRow';
import { ServiceList } from './ServiceList';
import type { DraftPlan } from './usePlan';
import { useSaveBooking } from './useSaveBooking';

interface PaperProps {
  outletId: string;
  day: ShownDay;
  draft: BookingDraft;
  credits: readonly BookingCredit[];
  plan: DraftPlan;
  /**
   * Changes the wording only: today's visit gets no date below the title and a save label of its
   * own.
   */
  isToday: boolean;
  now: number;
  days?: ReactNode;
}

/** Writes a visit down while the customer is still on the phone. */
export function NewBookingPaper(props: PaperProps) {
  const t = useT();
  const locale = useLocale();
  // Without this right the deposit part is still shown if the draft already has a credit, so that
  // the credit can be seen.
  const mayTakeMoney = useCan('sales.payment.take');
  const isOnline = useOnlineStatus() === 'online';
  const { outletId, day, draft, plan } = props;
  const { chosen, lost } = plan;
  useHoldUpdate(isTyped(draft));
  const nameInput = useRef<TextInputHandle | null>(null);
  // The place of the guest for whom a service is being added, or null when nobody asked for the
  // list.
  const [adding, setAdding] = useState<number | null>(null);
  const { asked: ahead, save, isSaving, problem, clearProblem } = useSaveBooking(draft, { outletId, day });
  // A problem from an earlier save speaks of the draft as it was, so it is cleared before the
  // draft changes.
  const change = (next: Partial<BookingDraft>) => {
    clearProblem();
    changeBooking(next);
  };
  const lines = linesOf(draft);
  // Another draft that was left behind. It is offered only while this one has neither a name nor a
  // service, so that taking it up replaces nothing of either.
  const left = useLeftBooking();
  const total = totalOf(draft, useTillOutlet());
  // The draft in the shape that `creditOf` compares. A number that normalizes to an empty string
  // becomes null, so that no number is not taken for one.
  const typed = {
    customer_id: draft.customerId,
    contact_name: draft.name,
    contact_phone_e164: normalizeIDPhone(draft.phone) || null,
  };
  // An earlier credit is offered only online, and only while the draft has neither a credit nor a
  // deposit; accepting it therefore makes the question go away.
  const putBy = isOnline && !draft.credit && !draft.deposit ? creditOf(typed, props.credits) : undefined;
  const name = draft.name.trim();
  // Services the customer asked for that still need a choice are handled one at a time: the first
  // is in question, the others wait.
  const [asked, ...alsoAsked] = draft.askedItems ?? [];
  // Open while nothing is picked, while somebody adds, or while an asked service is unsettled.
  // With `askedItems` of two, it stays open until both are picked.
  const isListOpen = lines.length === 0 || adding !== null || asked !== undefined;
  const last = draft.guests.length - 1;
  // The order follows the form: a service, then an hour, then a name, and only the first gap is
  // named. A lost hour asks for another one rather than for any. Null means that the draft can be
  // saved.
  const missing =
    lines.length === 0
      ? 'booking.create.missingService'
      : !chosen
        ? lost
          ? 'booking.create.otherHour'
          : 'booking.create.missingHour'
        : name
          ? null
          : 'booking.create.missingName';
  // With a service picked but no name, a press leads to the name field, even if the hour is
  // missing as well. Saving needs `missing` to be null, and takes the plan as chosen in this
  // render.
  const press = () => {
    if (!name && lines.length > 0) nameInput.current?.focus();
    if (!missing && chosen) void save(chosen);
  };

  return (
    <PaperFrame
      title={t('booking.create.title')}
      sub={props.isToday ? undefined : longDay(draft.date, locale)}
      onBack={() => dropBooking()}
      top={props.days}
      foot={
        <>
          <ProblemText style={styles.problem}>{problem}</ProblemText>
          {lost && <LostHourPart lost={lost} day={day} onTake={(startMin) => change({ startMin })} />}
          {total > 0 && <Estimate total={total} />}
          <PrimaryCta
            testID="bk-save"
            label={
              missing
                ? t(missing)
                : t(props.isToday ? 'booking.create.saveToday' : 'booking.create.save', {
                    day: shortDay(draft.date, locale),
                    time: clockOfMinute(chosen!.atMin % 1_440, locale),
                  })
            }
            inactive={missing !== null}
            busy={isSaving}
            onPress={press}
          />
        </>
      }
    >
      <KeyboardScrollView style={styles.scroll} contentContainerStyle={styles.content}>
        {left && left.id !== draft.id && !name && lines.length === 0 && (
          <View style={styles.left}>
            <QuestionRow
              testID="bk-left"
              ask={t('booking.create.left', { name: left.name.trim() || t('booking.attention.someone') })}
              yes={t('booking.create.leftYes')}
              onYes={takeUpLeft}
            />
          </View>
        )}
        <ContactPart draft={draft} change={change} nameInput={nameInput} />
        {putBy && (
          <QuestionRow
            testID="bk-credit"
            ask={t('booking.create.creditAsk', {
              // Whose number it is tells one Joko from the other.
              name: [putBy.contact_name, localIDPhone(putBy.contact_phone_e164 ?? '')]
                .filter(Boolean)
                .join(', '),
              amount: fmtIDR(putBy.amount),
            })}
            yes={t('booking.create.creditYes')}
            onYes={() => {
              // Copied into the draft under its own field names, so the draft does not lean on the
              // list of credits later.
              const { booking_id: bookingId, amount, contact_name } = putBy;
              change({ credit: { bookingId, amount, name: contact_name } });
            }}
          />
        )}
        {draft.guests.map((_guest, index) => (
          <GuestPart
            // biome-ignore lint/suspicious/noArrayIndexKey: guests are known by their place alone.
            key={index}
            index={index}
            draft={draft}
            day={day}
            chosen={chosen}
            onAddService={isListOpen ? undefined : () => setAdding(index)}
            onAddGuest={
              index === last
                ? () => {
                    // The new guest starts without services, and the list opens for them at once.
                    // `draft` is still the one of this render, so its length is the new guest's
                    // index: with two guests, the third stands at 2.
                    change({ guests: [...draft.guests, { name: '', lines: [] }] });
                    setAdding(draft.guests.length);
                  }
                : undefined
            }
          />
        ))}
        {isListOpen && (
          <>
            <SubText style={styles.ask}>
              {asked ? <AskedService id={asked} draft={draft} /> : t('booking.create.which')}
            </SubText>
            <ServiceList
              key={asked}
              guest={Math.min(adding ?? 0, last)}
              asked={asked}
              onPicked={() => {
                // Drops the service just settled. If another waits, the list stays open under a
                // new key and so starts afresh; otherwise it closes and the hours appear.
                change({ askedItems: alsoAsked });
                setAdding(null);
              }}
            />
          </>
        )}
        <Exceptions {...props} change={change} />
        {lines.length > 0 && !isListOpen && (
          <>
            <HourChoice {...props} change={change} />
            {(mayTakeMoney || draft.credit) && (
              <DepositPart draft={draft} change={change} total={total} asked={ahead} byCode={isOnline} />
            )}
            <TextField
              testID="bk-note"
              placeholder={t('reservasi.form.note')}
              accessibilityLabel={t('reservasi.form.note')}
              maxLength={2000}
              value={draft.note}
              onChangeText={(note) => change({ note })}
            />
          </>
        )}
      </KeyboardScrollView>
    </PaperFrame>
  );
}

/** What a customer has chosen on the outlet's page, where no sizes stand. */
function AskedService({ id, draft }: { id: string; draft: BookingDraft }) {
  const t = useT();
  const locale = useLocale();
  // If the catalog does not know the item, the question is still asked, with an empty name for the
  // service.
  const item = useCatalog().knownItemsById.get(id);
  return t('booking.create.askedSize', {
    name: draft.name.trim(),
    service: item ? pickName(item, locale) : '',
    time: clockOfMinute((draft.askedMin ?? 0) % 1_440, locale),
  });
}

/**
 * The parts get the paper's own `change`, so that their edits clear an old problem too.
 */
type PartProps = PaperProps & { change: (next: Partial<BookingDraft>) => void };

/** Somebody comes to work on their day off, or the outlet opens for them. */
function Exceptions({ day, draft, plan, change }: PartProps) {
  const t = useT();
  const locale = useLocale();
  // `off` holds the ids of people to ask about; `outside` is there when the hour needs a yes of
  // its own. A yes is written to the draft, and the plan is then made anew from it.
  const { off, outside } = plan;
  // Without a window the outlet does not open that day, and the question says so instead of naming
  // its hours.
  const window = serviceBookingDayWindow(draft.date, day.hours.days, day.hours.fallback);
  const clock = (minute: number) => clockOfMinute(minute % 1_440, locale);
  // An id that is not in the day's staff falls out here: `find` gives undefined, which becomes an
  // empty list.
  const people = off.flatMap((id) => day.staff.find((each) => each.id === id) ?? []);
  return (
    <>
      {people.map((person) => (
        <QuestionRow
          key={person.id}
          ask={t('booking.create.offAsk', { name: shownName(person) })}
          yes={t('booking.create.offYes')}
          onYes={() => change({ forceWorking: [...draft.forceWorking, person.id] })}
        />
      ))}
      {outside && (
        <QuestionRow
          ask={
            window
              ? t('booking.create.outside', { from: clock(window.open), to: clock(window.close) })
              : t('booking.create.closed')
          }
          yes={t('booking.create.outsideYes', { time: clock(outside.startMin) })}
          onYes={() => change({ anyHour: true })}
        />
      )}
    </>
  );
}

/**
 * Lets the hour be chosen, or the first staff be added when the day has none. Pressing an hour
 * sets `startMin` and `anyHour` together, so going back to a usual hour also takes back the leave
 * to be outside. Taken times that ended by `now` are left out: at 11:40, one until 11:30 is no
 * longer told.
 */
function HourChoice({ day, draft, plan, now, change }: PartProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { starts, chosen } = plan;
  // The hour the customer asked for. A reminder of it shows only while the plan stands at a
  // different one.
  const { askedMin } = draft;
  return (
    <>
      <View style={styles.gap} />
      {askedMin !== undefined && chosen && chosen.atMin !== askedMin && (
        <Text testID="bk-asked" style={[styles.asked, { color: theme.tonesGold.fg }]}>
          {t('booking.create.askedHour', {
            name: draft.name.trim(),
            time: clockOfMinute(askedMin % 1_440, locale),
          })}
        </Text>
      )}
      {day.staff.length === 0 ? (
        <FormPart label={t('booking.list.noStaff')}>
          <FirstStaff />
        </FormPart>
      ) : (
        <HourPart
          label={t('booking.create.when')}
          starts={starts.map(({ atMin }) => atMin)}
          chosen={chosen?.atMin ?? null}
          taken={takenTimes(day, draft).filter(({ untilMs }) => untilMs > now)}
          utcOffsetMin={day.utc_offset_min}
          outside={startsOutside(day, draft, now)}
          onChoose={(startMin, anyHour) => change({ startMin, anyHour })}
        />
      )}
    </>
  );
}

/**
 * The currency stands apart in smaller type, which is why the sum is formatted as a bare number.
 */
function Estimate({ total }: { total: number }) {
  const t = useT();
  return (
    <View style={styles.total}>
      <Text style={styles.totalLabel}>{t('booking.create.estimate')}</Text>
      <MutedText style={styles.rp}>Rp</MutedText>
      <Text style={styles.totalSum}>{fmtNum(total)}</Text>
    </View>
  );
}

/**
 * `minHeight: 0` lets the scroll area shrink to the space left, so that long drafts scroll inside
 * it and do not push the foot away.
 */
const styles = StyleSheet.create({
  scroll: { flex: 1, minHeight: 0 },
  content: { paddingBottom: 16 },
  ask: { paddingTop: 12, paddingBottom: 4, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  gap: { height: 12 },
  left: { paddingBottom: 8 },
  asked: { paddingBottom: 8, fontSize: 14, lineHeight: 19, fontWeight: '600' },
  problem: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  total: { flexDirection: 'row', alignItems: 'baseline', gap: 6 },
  totalLabel: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  rp: { fontSize: 18, lineHeight: 24, fontWeight: '600' },
  totalSum: { fontSize: 30, lineHeight: 36, fontWeight: '800', letterSpacing: -0.6 },
});

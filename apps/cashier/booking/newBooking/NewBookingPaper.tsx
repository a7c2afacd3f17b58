import { takenTimes } from '@meradin/domain/booking/day/plan';
import { shownName } from '@meradin/domain/booking/day/types';
import { serviceBookingDayWindow } from '@meradin/domain/booking/dayWindow';
import { localIDPhone } from '@meradin/domain/contact/localIDPhone';
import type { BookingCredit } from '@meradin/wire/booking/bookings';
import { type ReactNode, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ShownDay } from '../../api/booking/bookingOverlay';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { CustomerSearchSheet } from '../../customers/picker/CustomerSearchSheet';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { FormPart } from '../../kit/form/FormPart';
import { TextField } from '../../kit/form/TextField';
import { clockOfMinute, fmtWall } from '../../kit/format/clock';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import type { TextInputHandle } from '../../kit/text/TextInput';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { anyoneWord } from '../anyoneWord';
import { DownPaymentSheet } from '../DownPaymentSheet';
import { FirstStaff } from '../schedule/FirstStaff';
import { longDay } from '../schedule/outletDay';
import { PaperFrame } from '../schedule/PaperFrame';
import { type BookingDraft, changeBooking, changeGuest, dropBooking, linesOf, totalOf } from './bookingDraft';
import { creditOf } from './creditOf';
import { HourPart } from './HourPart';
import { LineRow } from './LineRow';
import { LostHourPart } from './LostHourPart';
import { ServiceList } from './ServiceList';
import type { DraftPlan } from './usePlan';
import { useSaveBooking } from './useSaveBooking';

/** Writes a visit down while the customer is still on the phone. */
export function NewBookingPaper(props: {
  outletId: string;
  day: ShownDay;
  draft: BookingDraft;
  credits: readonly BookingCredit[];
  plan: DraftPlan;
  isToday: boolean;
  now: number;
  days?: ReactNode;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const mayTakeMoney = useCan('sales.payment.take');
  const isOnline = useOnlineStatus() === 'online';
  const { outletId, day, draft, plan } = props;
  const { starts, chosen, off, outside, lost } = plan;
  const nameInput = useRef<TextInputHandle | null>(null);
  const [isPicking, setPicking] = useState(false);
  const [isPaying, setPaying] = useState(false);
  const [adding, setAdding] = useState<number | null>(null);
  const { asked, save, isSaving, problem, clearProblem } = useSaveBooking(draft, { outletId, day });
  const change = (next: Partial<BookingDraft>) => {
    clearProblem();
    changeBooking(next);
  };
  const lines = linesOf(draft);
  const total = totalOf(draft, useTillOutlet());
  const putBy = isOnline && !draft.credit && !draft.deposit ? creditOf(draft, props.credits) : undefined;
  const name = draft.name.trim();
  const hour = chosen && clockOfMinute(chosen.atMin % 1_440, locale);
  const beginsMs = Math.min(...(chosen?.lines ?? []).map(({ startsMs }) => startsMs));
  const isListOpen = lines.length === 0 || adding !== null;
  const window = serviceBookingDayWindow(draft.date, day.hours.days, day.hours.fallback);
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
  const press = () => {
    if (!name && lines.length > 0) nameInput.current?.focus();
    if (!missing && chosen) void save(chosen);
  };
  const offNames = off.flatMap((id) => day.staff.find((each) => each.id === id) ?? []);

  return (
    <PaperFrame
      title={t('booking.create.title')}
      sub={props.isToday ? undefined : longDay(draft.date, locale)}
      onBack={() => dropBooking()}
      top={props.days}
      foot={
        <>
          {problem && (
            <Text role="alert" style={[styles.problem, { color: theme.tonesRose.fg }]}>
              {problem}
            </Text>
          )}
          {lost && <LostHourPart lost={lost} day={day} onTake={(startMin) => change({ startMin })} />}
          {total > 0 && (
            <View style={styles.total}>
              <Text style={styles.totalLabel}>{t('booking.create.estimate')}</Text>
              <Text style={[styles.rp, { color: theme.textMuted }]}>Rp</Text>
              <Text style={styles.totalSum}>{fmtNum(total)}</Text>
            </View>
          )}
          <PrimaryCta
            testID="bk-save"
            label={missing ? t(missing) : t('booking.create.save', { time: hour! })}
            inactive={missing !== null}
            busy={isSaving}
            onPress={press}
          />
        </>
      }
    >
      <KeyboardScrollView style={styles.scroll} contentContainerStyle={styles.content}>
        <View style={styles.two}>
          <View style={styles.field}>
            <TextField
              testID="bk-name"
              inputRef={nameInput}
              placeholder={t('reservasi.form.name')}
              accessibilityLabel={t('reservasi.form.name')}
              purpose="personName"
              maxLength={200}
              value={draft.name}
              onChangeText={(next) => change({ name: next, customerId: null })}
            />
          </View>
          <View style={styles.field}>
            <TextField
              testID="bk-phone"
              placeholder={t('booking.create.phone')}
              accessibilityLabel={t('booking.create.phone')}
              keyboardType="phone-pad"
              maxLength={30}
              value={draft.phone}
              onChangeText={(phone) => change({ phone })}
            />
          </View>
          <Press
            testID="bk-member"
            label={t('reservasi.form.member')}
            selected={draft.customerId !== null}
            onPress={() => setPicking(true)}
            style={[styles.member, { backgroundColor: draft.customerId ? theme.chosen : theme.chip }]}
          >
            <I.User size={20} color={draft.customerId ? theme.onChosen : theme.textSub} />
          </Press>
        </View>

        {putBy && (
          <View style={[styles.ask2, { backgroundColor: theme.tonesGold.bg }]}>
            <Text style={[styles.grow, { color: theme.tonesGold.fg }]}>
              {t('booking.create.creditAsk', { name: putBy.contact_name, amount: fmtIDR(putBy.amount) })}
            </Text>
            <GhostButton
              testID="bk-credit"
              onPress={() => {
                const { booking_id: bookingId, amount, contact_name } = putBy;
                change({ credit: { bookingId, amount, name: contact_name } });
              }}
            >
              {t('booking.create.creditYes')}
            </GhostButton>
          </View>
        )}

        {draft.guests.map((guest, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: guests are known by their place alone.
          <View key={index}>
            {draft.guests.length > 1 && (
              <View style={styles.guest}>
                <TextField
                  placeholder={t('booking.create.guestTpl', { n: index + 1 })}
                  accessibilityLabel={t('booking.create.guestTpl', { n: index + 1 })}
                  maxLength={200}
                  value={guest.name}
                  onChangeText={(next) => changeGuest(index, () => ({ name: next }))}
                />
              </View>
            )}
            {guest.lines.map((line) => {
              const planned = chosen?.lines.find(({ localId }) => localId === line.localId);
              return (
                <LineRow
                  anyone={anyoneWord(day?.settings, t)}
                  key={line.localId}
                  guest={index}
                  line={line}
                  plannedId={planned?.staffId}
                  startsAt={
                    planned && planned.startsMs > beginsMs
                      ? fmtWall(planned.startsMs, day.utc_offset_min, locale)
                      : undefined
                  }
                  staff={day.staff}
                  date={draft.date}
                />
              );
            })}
            {!isListOpen && (
              <View style={styles.adds}>
                <Press testID={`bk-add-${index}`} onPress={() => setAdding(index)} style={styles.add}>
                  <I.Plus size={18} color={theme.textSub} />
                  <Text style={styles.addText}>{t('booking.create.addService')}</Text>
                </Press>
                {index === draft.guests.length - 1 && (
                  <Press
                    testID="bk-add-guest"
                    onPress={() => {
                      change({ guests: [...draft.guests, { name: '', lines: [] }] });
                      setAdding(draft.guests.length);
                    }}
                    style={styles.add}
                  >
                    <I.User size={18} color={theme.textSub} />
                    <Text style={styles.addText}>{t('booking.create.addGuest')}</Text>
                  </Press>
                )}
              </View>
            )}
          </View>
        ))}
        {isListOpen && (
          <>
            <Text style={[styles.ask, { color: theme.textSub }]}>{t('booking.create.which')}</Text>
            <ServiceList
              guest={Math.min(adding ?? 0, draft.guests.length - 1)}
              onPicked={() => {
                clearProblem();
                setAdding(null);
              }}
            />
          </>
        )}

        {offNames.map((person) => (
          <View key={person.id} style={[styles.ask2, { backgroundColor: theme.tonesGold.bg }]}>
            <Text style={[styles.grow, { color: theme.tonesGold.fg }]}>
              {t('booking.create.offAsk', { name: shownName(person) })}
            </Text>
            <GhostButton onPress={() => change({ forceWorking: [...draft.forceWorking, person.id] })}>
              {t('booking.create.offYes')}
            </GhostButton>
          </View>
        ))}
        {outside && (
          <View style={[styles.ask2, { backgroundColor: theme.tonesGold.bg }]}>
            <Text style={[styles.grow, { color: theme.tonesGold.fg }]}>
              {window
                ? t('booking.create.outside', {
                    from: clockOfMinute(window.open % 1_440, locale),
                    to: clockOfMinute(window.close % 1_440, locale),
                  })
                : t('booking.create.closed')}
            </Text>
            <GhostButton onPress={() => change({ anyHour: true })}>
              {t('booking.create.outsideYes', { time: clockOfMinute(outside.startMin % 1_440, locale) })}
            </GhostButton>
          </View>
        )}

        {lines.length > 0 && !isListOpen && (
          <>
            <View style={styles.gap} />
            {draft.askedMin !== undefined && chosen && chosen.atMin !== draft.askedMin && (
              <Text testID="bk-asked" style={[styles.asked, { color: theme.tonesGold.fg }]}>
                {t('booking.create.askedHour', { name, time: clockOfMinute(draft.askedMin % 1_440, locale) })}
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
                taken={takenTimes(day, draft).filter(({ untilMs }) => untilMs > props.now)}
                utcOffsetMin={day.utc_offset_min}
                onChoose={(startMin) => change({ startMin, anyHour: false })}
              />
            )}
            {(mayTakeMoney || draft.credit) && (
              <Press
                testID="bk-dp"
                onPress={() => (draft.credit ? change({ credit: undefined }) : setPaying(true))}
                style={styles.dp}
              >
                <Text style={[styles.grow, { color: theme.textSub }]}>
                  {draft.credit
                    ? t('booking.create.credit', {
                        amount: fmtIDR(draft.credit.amount),
                        name: draft.credit.name,
                      })
                    : draft.deposit
                      ? t('booking.create.dp', {
                          amount: fmtIDR(draft.deposit.amount),
                          how: draft.deposit.label,
                        })
                      : asked > 0
                        ? t('booking.create.dpAsked', { amount: fmtIDR(asked) })
                        : t('booking.create.noDp')}
                </Text>
                <Text style={styles.change}>
                  {t(
                    draft.credit
                      ? 'booking.create.creditNo'
                      : draft.deposit
                        ? 'booking.create.change'
                        : 'booking.create.takeDp',
                  )}
                </Text>
                {!draft.credit && <I.Chevron size={18} color={theme.textSub} />}
              </Press>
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
      <CustomerSearchSheet
        open={isPicking}
        onClose={() => setPicking(false)}
        onPick={({ id, name: found, phone }) => {
          change({ customerId: id, name: found, phone: localIDPhone(phone ?? '') || draft.phone });
          setPicking(false);
        }}
      />
      {isPaying && (
        <DownPaymentSheet
          title={t('booking.list.takeDp')}
          dp={draft.deposit}
          full={total}
          least={asked}
          byCode={isOnline}
          onTake={(deposit) => change({ deposit })}
          onClose={() => setPaying(false)}
        />
      )}
    </PaperFrame>
  );
}

const styles = StyleSheet.create({
  scroll: { flex: 1, minHeight: 0 },
  content: { paddingBottom: 16 },
  two: { flexDirection: 'row', gap: 8, paddingBottom: 8 },
  field: { flex: 1, minWidth: 0 },
  member: { width: 44, height: 44, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  guest: { paddingTop: 12 },
  adds: { flexDirection: 'row', gap: 16 },
  add: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 8 },
  addText: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  ask: { paddingTop: 12, paddingBottom: 4, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  ask2: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: 8, padding: 12, borderRadius: 14 },
  grow: { flex: 1, minWidth: 0, fontSize: 14, lineHeight: 19, fontWeight: '500' },
  gap: { height: 12 },
  asked: { paddingBottom: 8, fontSize: 14, lineHeight: 19, fontWeight: '600' },
  dp: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 8, marginTop: -12, marginBottom: 8 },
  change: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  problem: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  total: { flexDirection: 'row', alignItems: 'baseline', gap: 6 },
  totalLabel: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  rp: { fontSize: 18, lineHeight: 24, fontWeight: '600' },
  totalSum: { fontSize: 30, lineHeight: 36, fontWeight: '800', letterSpacing: -0.6 },
});

/*
 * Edits one person who serves, or creates one when `person` is null, and also marks single days on
 * or off and records that somebody leaves or comes back. The form works on a local draft that
 * reaches the API only through `save`, while the day and leave buttons write at once and leave the
 * draft aside. Two flags swap the form for a question about leaving or about another day. The
 * writes all go through `run`, which closes the whole sheet once they succeed. Without the manage
 * permission only the day buttons can appear.
 */
import { addDays } from '@meradin/domain/schedule/businessDay';
import { workingOn } from '@meradin/domain/service/workingOn';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { markStaffDay, putServiceStaff, setStaffLeft } from '../../api/service/staffWrites';
import { listStaff, type StaffMember } from '../../api/team/staff';
import { newClientEventId } from '../../api/write/clientEventId';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SelectChip } from '../../kit/controls/SelectChip';
import { dayLabel } from '../../kit/dates/dayLabel';
import { MonthGrid } from '../../kit/dates/MonthGrid';
import { FormPart } from '../../kit/form/FormPart';
import { TextField } from '../../kit/form/TextField';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { Text } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { useCan } from '../../session/permissions/useCan';
import { leastUsedColor } from './staffColor';
import { type ServicePerson, useServiceStaff } from './useServiceStaff';

/** A Monday. */
const ANY_MONDAY = Date.UTC(2024, 0, 1);
/**
 * Weekdays count from 1 for Monday to 7 for Sunday, the numbers that `regular_days_off` is stored
 * with.
 */
const DAYS = [1, 2, 3, 4, 5, 6, 7];
const MOST_DAYS_AHEAD = 364;
/**
 * Day 1 adds nothing to the Monday and day 7 adds six days, which gives Sunday 7 January 2024.
 * Formatting in UTC matters: in a zone west of it, midnight UTC still belongs to the day before
 * and each label would be one day off.
 */
const dayName = (day: number, locale: string) =>
  new Intl.DateTimeFormat(locale, { weekday: 'short', timeZone: 'UTC' }).format(
    ANY_MONDAY + (day - 1) * 86_400_000,
  );

/** Somebody who serves: their name, their days off, and by which account they come in. */
export function StaffSheet(props: { person: ServicePerson | null; outletId: string; onClose: () => void }) {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const { staff, working, today } = useServiceStaff();
  const mayManage = useCan('service.staff.manage');
  const { person, onClose } = props;
  // One `busy` is shared by the form and both questions, so while a write runs the other buttons
  // that write are held back too.
  const { busy, attempt } = useAttempt({ inToast: true });
  const [asksLeave, setAsksLeave] = useState(false);
  const [asksDay, setAsksDay] = useState(false);
  const [accounts, setAccounts] = useState<readonly StaffMember[]>([]);
  // Accounts are fetched only for those who may link them. A failed fetch is swallowed on purpose:
  // the list stays empty, the account part isn't shown, and the rest of the form still works.
  useEffect(() => {
    if (mayManage) listStaff().then(setAccounts, () => undefined);
  }, [mayManage]);
  // Filled once, when the sheet mounts. A later change of `person` from the cache doesn't
  // overwrite what is being typed, and showing somebody else needs a fresh mount. Missing texts
  // become empty strings here and go back to null in `save`.
  const [draft, setDraft] = useState(() => ({
    name: person?.name ?? '',
    nickname: person?.nickname ?? '',
    role: person?.role_label ?? '',
    serves: person?.serves ?? true,
    daysOff: person?.regular_days_off ?? [],
    userId: person?.user_id ?? null,
  }));
  // Merges into the latest draft rather than the rendered one, so two edits before the next render
  // don't undo each other.
  const edit = (part: Partial<typeof draft>) => setDraft((now) => ({ ...now, ...part }));

  // `onClose` hangs on the success of the work. When a write rejects, the sheet stays open with
  // the draft intact.
  const run = (work: () => Promise<void>) => attempt(() => work().then(onClose));
  // The order inside the object decides who wins. The first fields are defaults for somebody new,
  // `...person` then replaces them (id, colour, outlet, marked days) for somebody who exists, and
  // the draft comes last so that the edits hold. Moving the spread to the end would throw the
  // edits away. The second argument is the record as it was, or undefined for a new person.
  const save = () =>
    run(() =>
      putServiceStaff(
        {
          id: newClientEventId(),
          outlet_id: props.outletId,
          color: leastUsedColor(staff),
          linked_owner: false,
          days: [],
          archived_at: null,
          ...person,
          name: draft.name.trim(),
          nickname: draft.nickname.trim() || null,
          role_label: draft.role.trim() || null,
          user_id: draft.userId,
          serves: draft.serves,
          regular_days_off: draft.daysOff,
        },
        person ?? undefined,
      ),
    );
  // Whether they are there today with marked days counted in. This decides both the label of the
  // button for today and the direction in which `turn` goes.
  const isHere = person !== null && working.some(({ id }) => id === person.id);
  // Switches a day to the opposite of `isThere`, which is the state before the press. It needs a
  // non-null `person`; the buttons that lead here are drawn only for an existing one.
  const turn = (day: string, isThere: boolean) => {
    // With `days` emptied, `workingOn` answers from the usual week alone. If that already equals
    // the wanted state, null is sent instead of a mark. Somebody who usually works Tuesday and is
    // there gets 'off'; pressed again, the usual answer (true) differs from `isThere` (false), so
    // null goes out. On a regular day off the first press sends 'on'.
    const isUsual = workingOn({ ...person!, days: [] }, day) !== isThere;
    return markStaffDay(person!, day, isUsual ? null : isThere ? 'off' : 'on');
  };
  // An account belongs to one person at a time. Those who have left don't hold on to theirs, and
  // the edited person's own link doesn't count, so their account stays among the chips and can be
  // pressed again to unlink it.
  const taken = (id: string) =>
    staff.some((other) => other.user_id === id && other.id !== person?.id && !other.archived_at);
  const free = accounts.filter(({ id }) => !taken(id));

  // The questions return after all hooks have run, which keeps the hook order the same on each
  // render. The draft lives in this component, so going back finds it as it was.
  if (person && asksLeave)
    return (
      <LeaveQuestion
        name={person.shortName}
        isBusy={busy}
        onBack={() => setAsksLeave(false)}
        onLeave={() => void run(() => setStaffLeft(person, true))}
      />
    );
  if (person && asksDay)
    return (
      <DayQuestion
        person={person}
        today={today}
        isBusy={busy}
        onBack={() => setAsksDay(false)}
        onTurn={(day, isThere) =>
          void run(async () => {
            // The write has to finish before the toast, otherwise a failed one would be announced
            // as done. `run` closes the sheet after both.
            await turn(day, isThere);
            // `isThere` is still the state before the turn, so true leads to the text that says
            // they are off.
            const said = { name: person.shortName, day: dayLabel(day, locale) };
            toast.show(t(isThere ? 'staff.isOffTpl' : 'staff.isHereTpl', said), {
              tone: 'success',
              wrap: true,
            });
          })
        }
      />
    );
  // While a write runs the sheet gets no `onClose`, so it can't be dismissed halfway. The person
  // linked as owner is offered no button for leaving.
  return (
    <ModalSheet
      title={person?.name ?? t('staff.new')}
      onClose={busy ? undefined : onClose}
      width={520}
      footer={
        mayManage && (
          <>
            {person?.archived_at && (
              <GhostButton disabled={busy} onPress={() => void run(() => setStaffLeft(person, false))}>
                {t('staff.comeBack')}
              </GhostButton>
            )}
            {person && !person.archived_at && !person.linked_owner && (
              <GhostButton disabled={busy} onPress={() => setAsksLeave(true)}>
                {t('staff.leave')}
              </GhostButton>
            )}
            <PrimaryCta
              label={t('common.save')}
              busy={busy}
              disabled={draft.name.trim() === ''}
              onPress={() => void save()}
              style={styles.save}
            />
          </>
        )
      }
    >
      {mayManage && (
        <>
          <FormPart label={t('staff.name')}>
            <TextField
              purpose="personName"
              value={draft.name}
              onChangeText={(name) => edit({ name })}
              accessibilityLabel={t('staff.name')}
              maxLength={120}
              autoFocus={person === null}
            />
          </FormPart>
          <View style={styles.pair}>
            <View style={styles.half}>
              <FormPart label={t('staff.nickname')}>
                <TextField
                  value={draft.nickname}
                  onChangeText={(nickname) => edit({ nickname })}
                  accessibilityLabel={t('staff.nickname')}
                  maxLength={40}
                />
              </FormPart>
            </View>
            <View style={styles.half}>
              <FormPart label={t('staff.role')}>
                <TextField
                  value={draft.role}
                  onChangeText={(role) => edit({ role })}
                  accessibilityLabel={t('staff.role')}
                  maxLength={40}
                />
              </FormPart>
            </View>
          </View>
          <FormPart label={t('staff.daysOff')}>
            <View style={styles.chips}>
              {DAYS.map((day) => {
                // Pressing toggles the day. The plain `sort()` compares as text, which is right
                // here because the days are single digits.
                const isOff = draft.daysOff.includes(day);
                return (
                  <SelectChip
                    key={day}
                    label={dayName(day, locale)}
                    selected={isOff}
                    onPress={() =>
                      edit({
                        daysOff: isOff
                          ? draft.daysOff.filter((other) => other !== day)
                          : [...draft.daysOff, day].sort(),
                      })
                    }
                  />
                );
              })}
            </View>
          </FormPart>
          {free.length > 0 && (
            <FormPart label={t('staff.account')} hint={t('staff.accountHint')}>
              <View style={styles.chips}>
                {free.map(({ id, displayName }) => (
                  <SelectChip
                    key={id}
                    label={displayName}
                    selected={draft.userId === id}
                    onPress={() => edit({ userId: draft.userId === id ? null : id })}
                  />
                ))}
              </View>
            </FormPart>
          )}
          <ToggleRow
            label={t('staff.serves')}
            desc={t('staff.servesHint')}
            value={draft.serves}
            onChange={(serves) => edit({ serves })}
            last
          />
        </>
      )}
      {person?.serves && !person.archived_at && (
        <View style={styles.pair}>
          <GhostButton
            disabled={busy}
            onPress={() => void run(() => turn(today, isHere))}
            style={styles.half}
          >
            {t(isHere ? 'staff.offToday' : 'staff.hereToday')}
          </GhostButton>
          <GhostButton disabled={busy} onPress={() => setAsksDay(true)} style={styles.half}>
            {t('staff.otherDay')}
          </GhostButton>
        </View>
      )}
    </ModalSheet>
  );
}

/** They are offered no more from that moment on, at all tills. */
function LeaveQuestion(props: { name: string; isBusy: boolean; onBack: () => void; onLeave: () => void }) {
  // Cancel leads back to the form, whereas confirming closes the whole sheet once the write is
  // done. Neither way back works while it is busy.
  const t = useT();
  return (
    <ModalSheet
      title={t('staff.leaveTitleTpl', { name: props.name })}
      onClose={props.isBusy ? undefined : props.onBack}
      width={440}
      footer={
        <>
          <GhostButton disabled={props.isBusy} onPress={props.onBack} style={styles.save}>
            {t('common.cancel')}
          </GhostButton>
          <PrimaryCta
            tone="danger"
            label={t('staff.leave')}
            busy={props.isBusy}
            onPress={props.onLeave}
            style={styles.save}
          />
        </>
      }
    >
      <Text>{t('staff.leaveHint')}</Text>
    </ModalSheet>
  );
}

/** Whoever isn't here on Friday says so before Friday. */
function DayQuestion(props: {
  person: ServicePerson;
  today: string;
  isBusy: boolean;
  onBack: () => void;
  /**
   * Receives the state before the turn, as `turn` expects it.
   */
  onTurn: (day: string, isThere: boolean) => void;
}) {
  const t = useT();
  const locale = useLocale();
  const { person, today, isBusy } = props;
  // Begins at tomorrow, since today has its own button on the form.
  const [day, pick] = useState(addDays(today, 1));
  // Worked out anew for each picked day, marks included, so the button offers the opposite of what
  // holds on that day.
  const isThere = workingOn(person, day);
  // The grid gets the same day as `from` and `to`, which makes its range a single day. What it
  // receives as `today` is not the outlet's day but the one `MOST_DAYS_AHEAD` later, while
  // `earliest` is the real today.
  return (
    <ButtonSheet
      title={person.name}
      onBack={props.onBack}
      busy={isBusy}
      onClose={props.onBack}
      width={460}
      label={t(isThere ? 'staff.offDayTpl' : 'staff.hereDayTpl', { day: dayLabel(day, locale) })}
      onPress={() => props.onTurn(day, isThere)}
    >
      <MonthGrid from={day} to={day} earliest={today} today={addDays(today, MOST_DAYS_AHEAD)} onPick={pick} />
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  save: { flexGrow: 1 },
  pair: { flexDirection: 'row', gap: 12 },
  half: { flex: 1, minWidth: 0 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});

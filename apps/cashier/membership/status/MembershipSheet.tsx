/*
 * Lets staff freeze a membership, end a freeze early, move its last day or remove it, with one
 * button for whichever is chosen. The row's status and its plan decide which parts are offered and
 * where the sheet opens. The chosen part then selects the button's label, the permission to ask
 * for and the write to send. A press goes through the guard for approval first, then through the
 * single write of useOneWrite, which gets onDone from the props. While that write is fixed, the
 * form is held still so that a repeat carries the same content.
 */
import { memberStatus } from '@meradin/domain/membership/memberStatus';
import { addDays, daysBetween } from '@meradin/domain/schedule/businessDay';
import type { MembershipRow } from '@meradin/wire/membership/memberships';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  changeMembership,
  freezeMembership,
  removeMembership,
  unfreezeMembership,
} from '../../api/membership/membershipWrites';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { dayLabel } from '../../kit/dates/dayLabel';
import { MonthGrid } from '../../kit/dates/MonthGrid';
import { heldStill } from '../../kit/form/heldStill';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { useOneWrite } from '../../kit/load/useOneWrite';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Note } from '../../kit/settings/Note';
import { ProblemText } from '../../kit/text/ProblemText';
import { SubText, Text } from '../../kit/text/Text';
import { canPrintHere } from '../../printer/printSupport';
import { useGuarded } from '../../session/approval/useGuarded';
import { periodOf } from '../members/pickDoorRow';
import { printCardOf } from '../sale/printMemberCards';

/**
 * These names are also the keys of the guard and subtitle lookups and the ends of the tabs'
 * translation keys, so a new part needs an entry in each.
 */
type Part = 'freeze' | 'change' | 'remove';

/** Time off, an early return, or another end: what the counter may promise a member. */
export function MembershipSheet(props: {
  row: MembershipRow;
  /**
   * Dates are compared as strings below, which works because year, month and day come in that
   * order with leading zeros.
   */
  today: string;
  onDone: () => void;
  onClose: () => void;
}) {
  // Read row and today from about, not from props. After a lost answer the list may already hold
  // the moved end; adding the shift to that would turn 20 + 7 days into 27 + 7.
  const { about, isFixed, isBusy, error, send } = useOneWrite({ row: props.row, today: props.today });
  const { row, today } = about;
  const t = useT();
  const locale = useLocale();
  const isOffline = useOnlineStatus() === 'offline';
  const { plan, ends_on, starts_on } = row;
  // The last argument is the grace for renewals, which statusLine takes from the plan. It can be 0
  // here because nothing but frozenUntil is read.
  const { frozenUntil } = memberStatus(periodOf(row), today, 7, 0);
  const fewest = plan.freeze_min_days ?? 1;
  const most = plan.freeze_max_days ?? 90;
  // A membership that ends today can still be frozen; one that is frozen already gets the early
  // return instead.
  const canFreeze = plan.freeze_allowed === true && !frozenUntil && ends_on >= today;
  // Someone who can freeze or is frozen lands on that part first. This is decided on the first
  // render and stays as the user sets it.
  const [part, setPart] = useState<Part>(canFreeze || frozenUntil ? 'freeze' : 'change');
  // Starts at a week, moved into the plan's range: a maximum of 5 gives 5, a minimum of 14 gives
  // 14.
  const [days, setDays] = useState(Math.max(fewest, Math.min(7, most)));
  // A freeze starts no earlier than today, and for a membership that is still to come, no earlier
  // than its first day.
  const earliest = starts_on > today ? starts_on : today;
  const [leaveFrom, setLeaveFrom] = useState(earliest);
  const [isPickingDay, setPickingDay] = useState(false);
  // The first day counts too: 7 days from the 10th run until the 16th. The end of the membership
  // still moves by the full 7.
  const leaveUntil = addDays(leaveFrom, days - 1);
  // Days to add to the present end; below zero brings it forward. Zero is allowed on the stepper,
  // but the button stays disabled for it.
  const [shift, setShift] = useState(7);
  const [reason, setReason] = useState('');
  const question = { title: row.plan_name, requireOnline: true } as const;
  // A plan that wants a PIN for freezing asks for the same permission as moving the end does.
  const freeze = useGuarded(
    plan.freeze_needs_pin ? 'member.period.adjust' : 'member.period.freeze',
    question,
  );
  const adjust = useGuarded('member.period.adjust', question);
  // Besides guarding the removal, its isOffered decides whether the remove tab appears at all.
  const opening = useGuarded('member.opening.create', question);
  const day = (date: string) => dayLabel(date, locale);
  const newEnd = addDays(ends_on, shift);
  // At most it ends today. What has ended already can only be given more time.
  const least = Math.min(0, Math.max(daysBetween(ends_on, starts_on), daysBetween(ends_on, today)) - 1);
  // One part serves both directions: a frozen membership can only be brought back, from today, and
  // another can only be frozen. The writes share one signature, so that the button can hand
  // whichever applies to send.
  const action = frozenUntil
    ? {
        label: t('mbr.endCuti.title'),
        about: t('mbr.sheet.backDays', { n: Math.max(0, daysBetween(today, frozenUntil)) }),
        write: (client_event_id: string, token?: string) =>
          unfreezeMembership(row.id, { client_event_id, from: today }, token),
      }
    : {
        label:
          leaveFrom === today ? t('mbr.sheet.freeze') : t('mbr.sheet.freezeFrom', { date: day(leaveFrom) }),
        about: t('mbr.sheet.freezeTpl', {
          from: day(leaveFrom),
          until: day(leaveUntil),
          end: day(addDays(ends_on, days)),
        }),
        write: (client_event_id: string, token?: string) =>
          freezeMembership(row.id, { client_event_id, from: leaveFrom, until: leaveUntil }, token),
      };
  const removal = {
    label: t('mbr.sheet.remove'),
    about: t('mbr.sheet.removeHint'),
    write: (client_event_id: string, token?: string) => removeMembership(row.id, { client_event_id }, token),
  };
  // Null stands for moving the end. The button's label, its disabled rule and the form below all
  // branch on that.
  const shown = part === 'freeze' ? action : part === 'remove' ? removal : null;
  const guard = { freeze, change: adjust, remove: opening }[part];
  // What the approver reads after the member's name. Moving the end shows both dates, and removal
  // shows its short label instead of the long hint.
  const asked = {
    freeze: action.about,
    change: `${day(ends_on)} → ${day(newEnd)}`,
    remove: removal.label,
  }[part];
  // With a single entry no tabs are drawn. Whatever the initial part is must be in this list.
  const parts = [
    ...(canFreeze || frozenUntil ? (['freeze'] as const) : []),
    'change' as const,
    // Nobody has paid for it here, so that no refund could take it back.
    ...(row.kind === 'opening' && opening.isOffered ? (['remove'] as const) : []),
  ];
  // Sends the resulting date and not the number of days, so repeating the same request cannot add
  // the week twice.
  const moveEnd = (client_event_id: string, token?: string) =>
    changeMembership(row.id, { client_event_id, ends_on: newEnd, reason: reason.trim() }, token);

  // Moving the end needs a reason that isn't blank and a shift other than zero; the other parts
  // need neither. Printing the card sits outside the held form, so it stays within reach while a
  // write is fixed.
  return (
    <ButtonSheet
      title={`${row.customer_name}, ${row.plan_name}`}
      busy={isBusy}
      onClose={props.onClose}
      label={shown ? shown.label : t('mbr.sheet.newEnd', { end: day(newEnd) })}
      tone={part === 'remove' ? 'danger' : 'brand'}
      disabled={isOffline || (!shown && (reason.trim() === '' || shift === 0))}
      onPress={() =>
        void guard.run((approval) => send(shown ? shown.write : moveEnd, approval, props.onDone), {
          subtitle: `${row.customer_name} · ${asked}`,
        })
      }
    >
      <View style={styles.body}>
        <View style={[styles.form, isFixed && heldStill]}>
          {parts.length > 1 && (
            <SegmentedTabs
              segments={parts.map((id) => ({
                id,
                label: t(`mbr.sheet.tab.${id}`),
              }))}
              value={part}
              onChange={setPart}
            />
          )}
          {shown ? (
            <>
              {part === 'freeze' && !frozenUntil && (
                <>
                  <View style={styles.count}>
                    <Text style={styles.label}>{t('mbr.sheet.freezeStart')}</Text>
                    <GhostButton icon={I.Calendar} onPress={() => setPickingDay(!isPickingDay)}>
                      {day(leaveFrom)}
                    </GhostButton>
                  </View>
                  {isPickingDay && (
                    <MonthGrid
                      from={leaveFrom}
                      to={leaveFrom}
                      earliest={earliest}
                      today={ends_on}
                      onPick={(picked) => {
                        // The number of days stays as it was; the last day and the button's label
                        // follow from the new start on the next render.
                        setLeaveFrom(picked);
                        setPickingDay(false);
                      }}
                    />
                  )}
                  <View style={styles.count}>
                    <Text style={styles.label}>{t('mbr.sheet.days')}</Text>
                    <CountStepper
                      count={days}
                      onChange={(n) => setDays(Math.min(most, Math.max(fewest, n)))}
                    />
                  </View>
                </>
              )}
              <SubText style={styles.about}>{shown.about}</SubText>
            </>
          ) : (
            <>
              <View style={styles.count}>
                <Text style={styles.label}>{t('mbr.sheet.moreDays')}</Text>
                <CountStepper count={shift} onChange={setShift} min={least} max={365} />
              </View>
              <TextField
                value={reason}
                editable={!isFixed}
                onChangeText={setReason}
                placeholder={t('mbr.sheet.reason')}
                accessibilityLabel={t('mbr.sheet.reason')}
                maxLength={200}
              />
            </>
          )}
        </View>
        {row.member_no !== '' && canPrintHere() && (
          <GhostButton icon={I.Print} onPress={() => printCardOf(row)}>
            {t('mbr.sheet.printCard')}
          </GhostButton>
        )}
        {isOffline && <Note>{t('mbr.online')}</Note>}
        <ProblemText>{error}</ProblemText>
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: 16, paddingTop: 4 },
  form: { gap: 16 },
  count: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  about: { fontSize: 15, lineHeight: 21 },
});

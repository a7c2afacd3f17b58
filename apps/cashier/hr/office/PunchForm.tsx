/*
 * Collects a time, a kind and a reason, and turns them into one of three corrections: void, retime
 * or add. The typed digits go through checkTyped on each render, and its result decides both the
 * button's label and whether it can be pressed. Pressing it builds the correction from the current
 * state and hands it to send, which supplies the client_event_id and gets onDone as its follow-up.
 * While isFixed is set, the keys, the fields and the reason are held still, so that a repeat
 * carries the same content.
 */
import type { HoursReport, NewCorrection, PunchRecord } from '@meradin/wire/hr/hours';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { postCorrection } from '../../api/hr/office';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { heldStill } from '../../kit/form/heldStill';
import { useOneWrite } from '../../kit/load/useOneWrite';
import { PadPane } from '../../kit/pad/PadPane';
import { ProblemText } from '../../kit/text/ProblemText';
import { Text } from '../../kit/text/Text';
import { KindChoice } from '../clock/KindChoice';
import { useHours } from '../useHours';
import { type DayEnds, outletThen } from './dayPunches';
import { isReason, REASONS, type Reason, ReasonChips, reasonText } from './ReasonChips';
import { saveLabel } from './reviewTexts';
import { checkTyped, NO_TIME, TimeField, TimeKeys, type TypedTime, useTimeEntry } from './TimeForm';
import { digitsAt } from './typedTime';

interface PunchFormProps {
  /** What is put right; null for one that nobody made. */
  punch: PunchRecord | null;
  /**
   * Needs a punch, since save reads its id without a check.
   */
  isVoid: boolean;
  /** What it may be, the likelier one first. */
  ends: DayEnds;
  /**
   * With the time of an added punch, it decides through outletThen which outlet the punch goes to.
   */
  employee: HoursReport['employees'][number];
  /**
   * Used for an added punch when outletThen names no outlet.
   */
  outletId: string;
  /**
   * Minutes ahead of UTC: with 420, a punch at 01:00Z fills the field with 08.00.
   */
  offsetMin: number;
  date: string;
  onCancel: () => void;
  onDone: () => void;
}

/** Adds a punch, moves it, or takes it away, with a reason for whoever asks later. */
export function PunchForm(props: PunchFormProps) {
  const { punch, isVoid, ends, employee, outletId, offsetMin, date } = props;
  const t = useT();
  const hours = useHours();
  const { isFixed, isBusy, error, send } = useOneWrite(null);
  // The choice of kind is shown for an added punch alone. For one that exists, ends[0] has to be
  // of its kind: the check and the save label go by this state, the field's label by punch.kind.
  const [kind, setKind] = useState(ends[0].kind);
  const [typed, setTyped] = useState<TypedTime>(() =>
    punch ? { digits: digitsAt(punch.at, offsetMin), date: null, isFound: true } : NO_TIME,
  );
  const [reason, setReason] = useState<Reason>({ id: isVoid ? 'double' : 'forgot', text: '' });
  // Falls back to the first end, so that there is one even if ends no longer holds the chosen
  // kind.
  const end = ends.find((one) => one.kind === kind) ?? ends[0];
  const set = { kind, other: end.other, work: end.work, ownDate: date, offsetMin };
  const time = checkTyped(set, typed);
  const entry = useTimeEntry(set, typed, setTyped);
  // Null for a void and for a time that doesn't pass; the button then has its plain label.
  const minutes = !isVoid && time.at !== null ? time.minutes : null;

  const save = () => {
    // The button stays disabled while time.at is null unless this is a void, which is what the
    // assertions on time.at rely on. An added punch names the other end by punch_id if there is
    // one; a null otherId spreads to nothing, so that the field is left out.
    const about: Omit<NewCorrection, 'client_event_id' | 'reason'> = isVoid
      ? { kind: 'void', punch_id: punch!.id }
      : punch
        ? { kind: 'retime', punch_id: punch.id, at: time.at! }
        : {
            kind: 'add',
            employee_id: employee.id,
            outlet_id: outletThen(employee, end, time.at!) ?? outletId,
            punch_kind: kind,
            ...(end.otherId && { punch_id: end.otherId }),
            at: time.at!,
          };
    void send(
      (client_event_id) => postCorrection({ client_event_id, reason: reasonText(reason, t), ...about }),
      null,
      props.onDone,
    );
  };
  return (
    <PadPane
      isPage
      keys={
        !isVoid && (
          <View style={isFixed && heldStill}>
            <TimeKeys entry={entry} />
          </View>
        )
      }
      below={
        <View style={[styles.form, isFixed && heldStill]}>
          <ReasonChips offered={REASONS} reason={reason} onChange={setReason} />
          <ProblemText>{error}</ProblemText>
        </View>
      }
      foot={
        <View style={styles.buttons}>
          <GhostButton onPress={props.onCancel}>{t('common.cancel')}</GhostButton>
          <PrimaryCta
            label={
              isVoid
                ? t('hr.day.void')
                : minutes !== null
                  ? saveLabel(kind, hours(minutes), t)
                  : t('common.save')
            }
            tone={isVoid ? 'danger' : 'brand'}
            busy={isBusy}
            disabled={!isReason(reason) || (!isVoid && time.at === null)}
            onPress={save}
            style={styles.fill}
          />
        </View>
      }
    >
      <Text role="heading" style={styles.title}>
        {t(isVoid ? 'hr.ask.void' : punch ? 'hr.ask.retime' : 'hr.ask.add')}
      </Text>
      <View style={[styles.form, isFixed && heldStill]}>
        {!punch && ends.length > 1 && (
          <KindChoice kinds={ends.map((one) => one.kind)} value={kind} onChange={setKind} />
        )}
        {!isVoid && <TimeField label={t(`hr.kind.${punch?.kind ?? kind}`)} entry={entry} />}
      </View>
    </PadPane>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  form: { gap: 10 },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  buttons: { flexDirection: 'row', gap: 8 },
});

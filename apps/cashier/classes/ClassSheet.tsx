/*
 * Edits one class: another teacher, another number of places, or calling it off. Both fields start
 * from the class as it was when the sheet opened, and saving sends just the fields that differ
 * from it, with the version that was read then. When the write fails because more have booked than
 * would fit, the sheet keeps that answer in `over`, and the next press of the button sends the
 * same change with a confirmation. Saving and calling off keep their own progress and error, but
 * they share one busy state and both end in `done`.
 */
import type { KelasSession } from '@meradin/wire/classes/classes';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { callOffClass, changeClass } from '../api/classes/classes';
import { ApiError } from '../api/http/apiError';
import { apiErrorCode } from '../api/http/errors';
import { useSendsWhatsApp } from '../api/session/me';
import { useT } from '../i18n/I18nProvider';
import { CountStepper } from '../kit/controls/CountStepper';
import { TwoTapButton } from '../kit/controls/TwoTapButton';
import { heldStill } from '../kit/form/heldStill';
import { useAttempt } from '../kit/load/useAttempt';
import { useOneWrite } from '../kit/load/useOneWrite';
import { ButtonSheet } from '../kit/modal/ButtonSheet';
import { Note } from '../kit/settings/Note';
import { Text } from '../kit/text/Text';
import { TeacherChips } from './TeacherChips';

/**
 * Statuses that count for the commission note; a paid place on the waiting list, for example, is
 * left out of the number.
 */
const CAME: readonly string[] = ['booked', 'attended', 'no_show'];

/** Another teacher or more places, of one class only. */
export function ClassSheet(props: { session: KelasSession; onChanged: () => void; onClose: () => void }) {
  const { onClose } = props;
  // As it was when the sheet opened: what somebody else changes meanwhile isn't written over.
  const [session] = useState(props.session);
  const t = useT();
  const sendsWhatsApp = useSendsWhatsApp();
  const [teacher, setTeacher] = useState(session.instructor_staff_id);
  const [capacity, setCapacity] = useState(session.capacity);
  // Set by the first tap on calling off. Nothing here sets it back, so the hint stays until the
  // sheet closes.
  const [isSure, setSure] = useState(false);
  /** How many more have booked than there would be places for. */
  const [over, setOver] = useState<{ booked: number; over: number } | null>(null);
  const saving = useOneWrite(null);
  const callingOff = useAttempt();
  // While the write is fixed, the fields are held still and calling off is disabled, so neither
  // can cross a save that isn't settled.
  const { isFixed } = saving;
  // Whoever was named when they paid earns by it.
  const paid = session.enrolments.filter(({ order_id, status }) => order_id && CAME.includes(status)).length;
  // Either write blocks the whole sheet, so a class can't be saved and called off at the same
  // time.
  const isBusy = saving.isBusy || callingOff.busy;
  const error = saving.error ?? callingOff.problem;
  // Both ways out run through here: the parent hears of the change first, then the sheet closes.
  const done = () => {
    props.onChanged();
    onClose();
  };
  // The id of the write comes from `saving.send`, not from here. With 12 places raised to 15 and
  // the same teacher, the body is `capacity: 15` with `expected_version` and `client_event_id`,
  // and nothing about the teacher.
  const save = async (client_event_id: string) => {
    // Spreading `false` or `null` adds no key, so an untouched field isn't sent at all.
    const change = {
      ...(teacher !== session.instructor_staff_id && { instructor_staff_id: teacher }),
      ...(capacity !== session.capacity && { capacity }),
      ...(over && { confirm_over: true }),
    };
    try {
      await changeClass(session.id, { ...change, expected_version: session.version, client_event_id });
    } catch (failure) {
      // The code alone says that a confirmation is wanted; the `instanceof` is what gives
      // TypeScript a `body` to read the counts from.
      if (apiErrorCode(failure) === 'class_capacity_confirm' && failure instanceof ApiError) {
        setOver(failure.body as { booked: number; over: number });
      }
      // Thrown again in any case. Swallowed here, a refused change would look like a finished one
      // to `saving.send`. The hint about `over` is shown in place of the error text, so the
      // refusal reads as a question.
      throw failure;
    }
  };
  return (
    <ButtonSheet
      title={session.name}
      subtitle={t('kelas.onlyThis')}
      width={520}
      busy={isBusy}
      onClose={onClose}
      beside={
        <TwoTapButton
          danger
          label={t('kelas.callOff')}
          confirm={t('kelas.callOffSure')}
          disabled={isBusy || isFixed}
          onAsk={() => setSure(true)}
          onConfirmed={() => void callingOff.attempt(() => callOffClass(session.id).then(done))}
        />
      }
      label={t(over ? 'kelas.saveOver' : 'kelas.save')}
      onPress={() => void saving.send(save, null, done)}
    >
      <View style={isFixed && heldStill}>
        <View style={styles.part}>
          <Text style={styles.label}>{t('kelas.teacher')}</Text>
          <TeacherChips value={teacher} onChange={setTeacher} />
          {teacher !== session.instructor_staff_id && paid > 0 && (
            <Note tone="gold">{t('kelas.paidCommission', { n: paid })}</Note>
          )}
        </View>
        <View style={[styles.part, styles.line]}>
          <Text style={styles.label}>{t('kelas.capacity')}</Text>
          <CountStepper
            count={capacity}
            onChange={(count) => {
              setCapacity(count);
              // A confirmation holds for one number only. If 8 have booked and 6 places were
              // refused, going on to 7 drops the answer, and the next save asks without
              // `confirm_over` again.
              setOver(null);
            }}
            max={500}
          />
        </View>
      </View>
      {capacity === 0 && <Note>{t('kelas.unlimited')}</Note>}
      {isSure && <Note tone="gold">{t(sendsWhatsApp ? 'kelas.callOffHint' : 'rules.noWhatsApp')}</Note>}
      {over ? (
        <Note tone="gold">{t('kelas.overHint', over)}</Note>
      ) : (
        error && <Note tone="danger">{error}</Note>
      )}
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  part: { gap: 8, paddingBottom: 16 },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
});

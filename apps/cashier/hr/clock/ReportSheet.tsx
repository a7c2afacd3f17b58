/*
 * Collects a report about one person: what it is about, who it is, and a note if wanted. The
 * chips, People and the text field each fill one piece of state, and `send` hands them to
 * sendReport. A refusal keeps the sheet open with its reason; any other answer shows a toast and
 * closes it.
 */
import type { AttendanceToday, PunchKind } from '@meradin/wire/hr/attendance';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAttendanceToday } from '../../api/hr/today';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { ProblemText } from '../../kit/text/ProblemText';
import { useToast } from '../../kit/toast/useToast';
import { useClockIn } from './clock';
import { People } from './NameSheet';
import { sendReport } from './sendReport';

interface SheetProps {
  people: AttendanceToday['employees'];
  onClose: () => void;
}

/** Tells a manager what the camera didn't take, or that somebody's face is to be forgotten. */
export function ReportSheet({ open, ...props }: SheetProps & { open: boolean }) {
  // Report is mounted only while open, so each opening starts with no person, an empty note and no
  // old refusal.
  return open ? <Report {...props} /> : null;
}

const PUNCHES = ['in', 'out'] as const;
const BREAKS = ['break_start', 'break_end'] as const;
type About = PunchKind | 'delete_face';

function Report({ people, onClose }: SheetProps) {
  const t = useT();
  const toast = useToast();
  const tapped = useClockIn().kind;
  const hasBreaks = useAttendanceToday()?.has_breaks === true;
  // Starts at the kind last held by the clock, or 'in' without one. useState takes this once, so a
  // later change there doesn't move the choice.
  const [about, setAbout] = useState<About>(tapped ?? 'in');
  const [employeeId, setEmployeeId] = useState<string | null>(null);
  const [note, setNote] = useState('');
  const [refusal, setRefusal] = useState<string | null>(null);
  const send = useOneAtATime(async () => {
    // The button is disabled without a person; this check also narrows employeeId to a string for
    // sendReport.
    if (!employeeId) return;
    setRefusal(null);
    // 'break_start' goes out as kind 'attendance' with intendedKind 'break_start', whereas
    // 'delete_face' is a kind of its own and carries no intendedKind.
    const said = await sendReport({
      employeeId,
      note,
      ...(about === 'delete_face' ? { kind: about } : { kind: 'attendance', intendedKind: about }),
    });
    // Returning before onClose leaves person and note in place for another try. The old refusal
    // was cleared above, so it doesn't stand there while a new one is on its way.
    if (said.is === 'refused') return setRefusal(said.code);
    // An answer of 'sent' has its own words; one that is neither refused nor sent is announced as
    // kept.
    toast.show(t(said.is === 'sent' ? 'hr.report.sent' : 'hr.report.kept'), { tone: 'success' });
    onClose();
  });
  return (
    <ButtonSheet
      onClose={onClose}
      icon={I.AlertTri}
      title={t('hr.report.title')}
      subtitle={t('hr.report.sub')}
      width={560}
      label={t('hr.report.send')}
      onPress={send}
      disabled={!employeeId}
    >
      <View style={styles.body}>
        <View style={styles.chips}>
          {([...PUNCHES, ...(hasBreaks ? BREAKS : []), 'delete_face'] as const).map((id) => (
            <SelectChip
              key={id}
              label={t(`hr.report.about.${id}`)}
              selected={about === id}
              onPress={() => setAbout(id)}
            />
          ))}
        </View>
        <People people={people} chosenId={employeeId} onPick={setEmployeeId} />
        <TextField value={note} onChangeText={setNote} placeholder={t('hr.report.note')} maxLength={500} />
        {refusal && <ProblemText>{t(refusal)}</ProblemText>}
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: 12, paddingBottom: 12 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});

/*
 * Shows the staff who can give a class as chips and reports the chosen id through onChange. The
 * choice itself lives with the caller; the only state here is whether the sheet for adding
 * somebody is open. Once the staff are known and nobody among them qualifies, there is a button to
 * add a person, or a note for those without that permission.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { SelectChip } from '../kit/controls/SelectChip';
import { I } from '../kit/icons/I';
import { Note } from '../kit/settings/Note';
import { StaffSheet } from '../service/people/StaffSheet';
import { getServiceTeam, type ServicePerson, useServiceStaff } from '../service/people/useServiceStaff';
import { useCan } from '../session/permissions/useCan';

/**
 * Both must hold: somebody archived gets no chip even if they still serve. A value that points to
 * such a person leaves no chip selected.
 */
const teaches = ({ archived_at, serves }: ServicePerson): boolean => !archived_at && serves;

/** Who gives a class: nobody, or one of those who serve. The first of them can be added here. */
export function TeacherChips(props: { value: string | null; onChange: (id: string | null) => void }) {
  const t = useT();
  const { staff, isKnown } = useServiceStaff();
  const mayAdd = useCan('service.staff.manage');
  const outletId = useTillOutlet()?.id;
  const [adds, setAdds] = useState(false);
  const teachers = staff.filter(teaches);
  // Runs whenever the staff sheet closes, whether or not somebody was added. It reads the team
  // afresh, because the list from this render was made before the sheet did its work. The button
  // appears only while nobody teaches, so the first match is taken; without one the choice stays
  // as it was.
  const added = () => {
    setAdds(false);
    const first = getServiceTeam().staff.find(teaches);
    if (first) props.onChange(first.id);
  };
  return (
    <View style={styles.chips}>
      {teachers.map(({ id, shortName }) => (
        <SelectChip
          key={id}
          label={shortName}
          selected={id === props.value}
          onPress={() => props.onChange(id === props.value ? null : id)}
        />
      ))}
      {isKnown &&
        teachers.length === 0 &&
        (mayAdd ? (
          <GhostButton icon={I.Plus} onPress={() => setAdds(true)}>
            {t('kelas.addTeacher')}
          </GhostButton>
        ) : (
          <Note>{t('kelas.nobodyTeaches')}</Note>
        ))}
      {adds && outletId && <StaffSheet person={null} outletId={outletId} onClose={added} />}
    </View>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });

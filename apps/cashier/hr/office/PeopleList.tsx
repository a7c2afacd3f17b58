/*
 * Lists the employees of one outlet, the active ones above the archived, and lets whoever may
 * manage employees add more between the two. The list and the open person belong to the parent: a
 * press on a row only calls onOpen with the id. A candidate's button and the typed name both go
 * through add, which creates the employee and then reports it with onAdded and onOpen. State draws
 * the right end of each row.
 */
import type { Candidate, Employee, EmployeeList, NewEmployee } from '@meradin/wire/hr/employees';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { createEmployee } from '../../api/hr/office';
import { translateApiError } from '../../api/http/translateApiError';
import { createOnce } from '../../api/write/once';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { Photo } from '../../kit/Photo';
import { Press } from '../../kit/Press';
import { Monogram } from '../../kit/phone/Monogram';
import { Pill } from '../../kit/settings/Pill';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { ProblemText } from '../../kit/text/ProblemText';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';

/** Whose hours are written down, and whose could be. */
export function PeopleList(props: {
  staff: EmployeeList;
  outletId: string;
  /**
   * Null while nobody is open; otherwise the row with this id is drawn as selected.
   */
  openId: string | null;
  onOpen: (id: string) => void;
  onAdded: () => void;
}) {
  const { staff, outletId } = props;
  const t = useT();
  const theme = useThemeOnly();
  // Decides only whether the card for adding is drawn; the rows are there either way.
  const mayManage = useCan('hr.employee.manage');
  const [name, setName] = useState('');
  const [failure, setFailure] = useState<string | null>(null);
  // React calls createOnce on the first render only, so the same once serves every attempt for as
  // long as the list is mounted.
  const [once] = useState(createOnce);
  // The key says which attempt this is, and once supplies the client_event_id that goes out with
  // the person. The name is emptied only after the create has succeeded, so after a failure it is
  // still in the field and can be sent again.
  const add = useOneAtATime(async (key: string, person: Omit<NewEmployee, 'client_event_id'>) => {
    setFailure(null);
    try {
      const added = await once(key, (client_event_id) => createEmployee({ client_event_id, ...person }));
      setName('');
      props.onAdded();
      props.onOpen(added.id);
    } catch (error) {
      setFailure(translateApiError(error, t));
    }
  });
  // Both ids go into the key, so two candidates that differ in either one get different keys. The
  // candidate's own outlets are kept and this one is joined to them, the Set dropping a repeat:
  // [A, B] added at B stays [A, B], and added at C becomes [A, B, C].
  const addCandidate = ({ outlet_ids, ...person }: Candidate) =>
    add(`${person.user_id} ${person.service_staff_id}`, {
      ...person,
      // Whoever is added from this list stands on it.
      outlet_ids: [...new Set([...outlet_ids, outletId])],
    });

  // Somebody restricted with no outlets listed is shown too, since no outlet could be matched for
  // them. Somebody unrestricted with an empty list is left out.
  const here = staff.employees.filter(
    ({ outlet_ids, restricted }) => outlet_ids.includes(outletId) || (restricted && outlet_ids.length === 0),
  );
  // Used by both cards through map, so the position counts within its own card and the first row
  // of each has no rule above it. A restricted person's row is disabled and can't call onOpen.
  const row = (employee: Employee, at: number) => {
    const { id, name: who, job_title, photo_url, restricted } = employee;
    return (
      <Press
        key={id}
        disabled={restricted}
        selected={id === props.openId}
        onPress={() => props.onOpen(id)}
        style={[
          styles.row,
          at > 0 && [styles.next, { borderColor: theme.rowRule }],
          id === props.openId && { backgroundColor: theme.active },
        ]}
      >
        {photo_url ? (
          <Photo uri={photo_url} fit="cover" style={styles.photo} />
        ) : (
          <Monogram label={who} seed={id} size={36} />
        )}
        <View style={styles.texts}>
          <Text numberOfLines={2} style={styles.name}>
            {who}
          </Text>
          {job_title && <SubText style={styles.sub}>{job_title}</SubText>}
        </View>
        <State employee={employee} />
      </Press>
    );
  };
  // With candidates listed above, the field is labelled as being for another person; without any
  // it simply asks for the name.
  const typed = staff.candidates.length > 0 ? 'hr.people.other' : 'hr.people.name';
  const active = here.filter(({ archived_at }) => !archived_at);
  // Together with active this splits the people of the outlet without overlap. Archived rows are
  // the same rows, so they can still be opened, for instance to restore somebody.
  const archived = here.filter(({ archived_at }) => archived_at);
  return (
    <>
      {active.length > 0 && <SettingsCard pad={false}>{active.map(row)}</SettingsCard>}
      <ProblemText>{failure}</ProblemText>
      {mayManage && (
        <SettingsCard title={t('hr.people.add')} desc={t('hr.people.addSub')}>
          {staff.candidates.map((one) => (
            <View key={`${one.user_id} ${one.service_staff_id}`} style={styles.candidate}>
              <Text numberOfLines={1} style={styles.name}>
                {one.name}
              </Text>
              <GhostButton
                icon={I.Plus}
                accessibilityLabel={t('hr.people.addTpl', { name: one.name })}
                onPress={() => void addCandidate(one)}
              >
                {t('hr.people.addOne')}
              </GhostButton>
            </View>
          ))}
          <View style={styles.candidate}>
            <View style={styles.texts}>
              <TextField
                value={name}
                onChangeText={setName}
                placeholder={t(typed)}
                accessibilityLabel={t(typed)}
                maxLength={80}
              />
            </View>
            <GhostButton
              icon={I.Plus}
              disabled={!name.trim()}
              onPress={() => void add(`typed ${name.trim()}`, { name: name.trim(), outlet_ids: [outletId] })}
            >
              {t('hr.people.addOne')}
            </GhostButton>
          </View>
        </SettingsCard>
      )}
      {archived.length > 0 && (
        <SettingsCard title={t('hr.people.gone')} pad={false}>
          {archived.map(row)}
        </SettingsCard>
      )}
    </>
  );
}

/**
 * A link warning takes the place of the enrolment text, except for a restricted person, who gets a
 * dash and no warning. The text key is built from the warning's value, so each value needs its own
 * entry under hr.people.link.
 */
function State({ employee }: { employee: Employee }) {
  const t = useT();
  const theme = useThemeOnly();
  const { restricted, link_warning: warning, enrolled_at } = employee;
  if (warning && !restricted)
    return (
      <Pill tone="gold" icon={I.AlertTri}>
        {t(`hr.people.link.${warning}`)}
      </Pill>
    );
  return (
    <Text style={[styles.sub, { color: enrolled_at ? theme.tonesGreen.fg : theme.textMuted }]}>
      {restricted ? '–' : t(enrolled_at ? 'hr.people.known' : 'hr.people.unknown')}
    </Text>
  );
}

/**
 * The photo is as wide and high as the Monogram's size of 36, so names line up whether or not
 * there is a picture.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 6,
  },
  next: { borderTopWidth: 1 },
  photo: { width: 36, height: 36, borderRadius: 11 },
  texts: { flex: 1, minWidth: 0 },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  sub: { fontSize: 13, lineHeight: 18 },
  candidate: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12 },
});

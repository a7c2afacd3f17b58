/*
 * Shows one employee with the face buttons, the form, the hours of a month and the archive button,
 * or DayPane in place of all that once a day is picked. The employee comes from the parent and
 * isn't copied here. Saving, erasing, archiving and restoring go through run, which reports
 * success with onChanged so that the parent can pass in the new state. The hours are read
 * separately, for the month that is shown.
 */
import { shortName } from '@meradin/domain/text/shortName';
import type { Employee } from '@meradin/wire/hr/employees';
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { changeEmployee, eraseFace, fetchHours } from '../../api/hr/office';
import { translateApiError } from '../../api/http/translateApiError';
import { useOutlets } from '../../api/outlet/useTillOutlet';
import { listStaff, useCachedStaff } from '../../api/team/staff';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Photo } from '../../kit/Photo';
import { Monogram } from '../../kit/phone/Monogram';
import { ProblemText } from '../../kit/text/ProblemText';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { DayPane } from './DayPane';
import { EnrolSheet } from './EnrolSheet';
import { PersonForm, usePersonForm } from './PersonForm';
import { daysOfMonth, PersonMonth } from './PersonMonth';
import { useOfficeRead } from './useOffice';
import { useOffsets, wallClock } from './wallClock';

/** Who somebody is, whether the camera knows them, and what they have worked. */
export function PersonPane(props: {
  employee: Employee;
  outletId: string;
  today: string;
  /** Of somebody else; null for whoever isn't to be seen here. */
  opener: (id: string) => (() => void) | null;
  onChanged: () => void;
}) {
  const { employee, outletId, today, onChanged } = props;
  const { id } = employee;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const offsetAt = useOffsets();
  const outlets = useOutlets();
  // Each permission opens its own part: managing the form and the archive button, enrolling the
  // face buttons, viewing the month. As hooks they have to be called on every render, in the same
  // order.
  const [mayManage, mayEnrol, mayView] = [
    useCan('hr.employee.manage'),
    useCan('hr.face.enrol'),
    useCan('hr.attendance.view'),
  ];
  // Held here, above the return for DayPane, so what was typed is still there when somebody comes
  // back from a day.
  const form = usePersonForm(employee);
  // Set by a press on a row of the month; null shows the person again.
  const [day, openDay] = useState<string | null>(null);
  // One value for all three sheets, so two can't be open at once.
  const [open, setOpen] = useState<'enrol' | 'erase' | 'archive' | null>(null);
  // Shown on the page while no sheet is open, and inside the sheet while somebody is being asked
  // about erasing or archiving.
  const [failure, setFailure] = useState<string | null>(null);
  // Until somebody leafs back, it is the one that goes on.
  const [leafed, leafTo] = useState<string | null>(null);
  // Without leafing it moves on with today: '2026-03-31' shows '2026-03', and a day later it is
  // '2026-04'. A month reached with the arrows stays until the next press.
  const shownMonth = leafed ?? today.slice(0, 7);
  // The key names the person, outlet, month and day that the request is made of. Without the
  // permission nothing is fetched, and an empty report takes its place.
  const month = useOfficeRead(`${id} ${outletId} ${shownMonth} ${today}`, async () =>
    mayView ? fetchHours({ outletId, ...daysOfMonth(shownMonth, today), employeeId: id }) : { employees: [] },
  );
  // The report is asked for one employee, so the first entry is that person. It is undefined until
  // the hours are there, which PersonMonth shows as a skeleton.
  const person = month.data?.employees[0];
  // The sheet closes only after the work has succeeded. On a failure it stays open with the
  // message, and onChanged isn't called.
  const run = useOneAtATime(async (work: () => Promise<unknown>) => {
    setFailure(null);
    try {
      await work();
      setOpen(null);
      onChanged();
    } catch (error) {
      setFailure(translateApiError(error, t));
    }
  });
  const isArchived = employee.archived_at !== null;
  const team = useCachedStaff();
  // Only a staff entry with the same user id, not archived and with a PIN, counts. While the staff
  // isn't known the optional call gives undefined, which the comparison turns into false, so no
  // warning is shown.
  const opensTill =
    team?.some((one) => one.id === employee.user_id && !one.archivedAt && one.hasPin) === true;
  // Asks for the staff once per mount, for the sake of opensTill. A failure is dropped because the
  // pane works without it.
  useEffect(() => {
    // Whom the device knows of stays until then.
    listStaff().catch(() => undefined);
  }, []);
  // DayPane needs the loaded person as well as the day; while the hours aren't there, the pane
  // itself is drawn.
  if (day && person) {
    return (
      <DayPane
        person={person}
        outletId={outletId}
        date={day}
        onBack={() => openDay(null)}
        onChanged={() => {
          // The hours are read here and the employee by the parent, so a changed day has to be
          // reported to both.
          month.reload();
          onChanged();
        }}
      />
    );
  }
  // Archiving opens a sheet that asks first, while restoring runs at once. The face buttons are
  // left out for somebody archived, but the form and the month stay.
  return (
    <ScrollView contentContainerStyle={styles.pane}>
      <View style={styles.head}>
        {employee.photo_url ? (
          <Photo uri={employee.photo_url} fit="cover" style={styles.photo} />
        ) : (
          <Monogram label={employee.name} seed={id} size={64} radius={16} />
        )}
        <View style={styles.texts}>
          <Text role="heading" style={styles.title}>
            {employee.name}
          </Text>
          <Text style={{ color: employee.enrolled_at ? theme.tonesGreen.fg : theme.textSub }}>
            {t(employee.enrolled_at ? 'hr.people.known' : 'hr.people.unknown')}
          </Text>
        </View>
      </View>
      {mayEnrol && !isArchived && (
        <View style={styles.buttons}>
          <GhostButton icon={I.Camera} onPress={() => setOpen('enrol')} style={styles.grow}>
            {t(employee.enrolled_at ? 'hr.people.again' : 'hr.people.enrol')}
          </GhostButton>
          {employee.enrolled_at && (
            <GhostButton tone="danger" onPress={() => setOpen('erase')}>
              {t('hr.people.erase')}
            </GhostButton>
          )}
        </View>
      )}
      {mayManage && (
        <PersonForm form={form} onSave={(changes) => void run(() => changeEmployee(id, changes))} />
      )}
      {failure && !open && <ProblemText>{failure}</ProblemText>}
      {mayView && (
        <PersonMonth
          today={today}
          clockAt={(outlet) => wallClock(offsetAt(outlet), locale)}
          nameOf={(other) => (other === outletId ? undefined : outlets.find(({ id }) => id === other)?.name)}
          month={shownMonth}
          sessions={person?.sessions}
          onMonth={leafTo}
          onOpen={openDay}
        />
      )}
      {mayManage && (
        <GhostButton
          tone={isArchived ? undefined : 'danger'}
          onPress={() =>
            isArchived ? void run(() => changeEmployee(id, { archived: false })) : setOpen('archive')
          }
        >
          {t(isArchived ? 'hr.people.restore' : 'hr.people.archive')}
        </GhostButton>
      )}
      {open === 'enrol' && (
        <EnrolSheet
          employee={employee}
          opener={props.opener}
          onClose={() => setOpen(null)}
          onEnrolled={() => {
            // EnrolSheet reports when it is done, so run isn't involved; the sheet is closed and
            // the parent told here.
            setOpen(null);
            onChanged();
          }}
        />
      )}
      {(open === 'erase' || open === 'archive') && (
        <FarewellSheet
          what={open}
          name={shortName(employee.name)}
          opensTill={opensTill}
          failure={failure}
          onClose={() => setOpen(null)}
          onSure={() =>
            void run(() => (open === 'erase' ? eraseFace(id) : changeEmployee(id, { archived: true })))
          }
        />
      )}
    </ScrollView>
  );
}

/** What can't be taken back, or costs somebody their place on the list, is asked once more. */
function FarewellSheet(props: {
  /**
   * Also part of the text keys: 'erase' leads to hr.people.eraseTitle, hr.people.erase and
   * hr.people.eraseBody. A further value would need the same three texts.
   */
  what: 'erase' | 'archive';
  name: string;
  /** Their PIN goes on opening it. */
  opensTill: boolean;
  /**
   * Null while nothing has failed; after a failure the button can be pressed again from the same
   * sheet.
   */
  failure: string | null;
  onClose: () => void;
  /**
   * Starts the work and doesn't close the sheet; the parent does that once it has succeeded.
   */
  onSure: () => void;
}) {
  const { what, name, failure } = props;
  const t = useT();
  return (
    <ButtonSheet
      onClose={props.onClose}
      icon={I.AlertTri}
      iconTone="rose"
      title={t(`hr.people.${what}Title`, { name })}
      width={460}
      beside={<GhostButton onPress={props.onClose}>{t('common.cancel')}</GhostButton>}
      tone="danger"
      label={t(`hr.people.${what}`)}
      onPress={props.onSure}
    >
      <Text style={styles.body}>{t(`hr.people.${what}Body`, { name })}</Text>
      {what === 'archive' && props.opensTill && (
        <Text style={styles.body}>{t('hr.people.stillInTeam', { name })}</Text>
      )}
      <ProblemText>{failure}</ProblemText>
    </ButtonSheet>
  );
}

/**
 * The photo has the same size of 64 and radius of 16 as the Monogram, so the head looks alike with
 * or without a picture.
 */
const styles = StyleSheet.create({
  pane: { gap: 12, padding: 16 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  photo: { width: 64, height: 64, borderRadius: 16 },
  texts: { flex: 1, minWidth: 0 },
  title: { fontSize: 20, lineHeight: 26, fontWeight: '700' },
  buttons: { flexDirection: 'row', gap: 8 },
  grow: { flex: 1 },
  body: { paddingBottom: 16, fontSize: 15, lineHeight: 22 },
});

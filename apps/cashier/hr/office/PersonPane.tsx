import { addDays } from '@meradin/domain/schedule/businessDay';
import type { Employee } from '@meradin/wire/hr/employees';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { changeEmployee, eraseFace, fetchHours } from '../../api/hr/office';
import { translateApiError } from '../../api/http/translateApiError';
import { useOutlets } from '../../api/outlet/useTillOutlet';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Photo } from '../../kit/Photo';
import { Monogram } from '../../kit/phone/Monogram';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useCan } from '../../session/permissions/useCan';
import { EnrolSheet } from './EnrolSheet';
import { hoursShort } from './HoursTable';
import { firstName } from './reviewTexts';
import { dayText } from './TimeForm';
import { useOfficeRead } from './useOffice';
import { wallClock } from './wallClock';

const MONTH_DAYS = 31;

/** Who somebody is, whether the camera knows them, and what they have worked. */
export function PersonPane(props: {
  employee: Employee;
  outletId: string;
  offsetMin: number;
  today: string;
  onChanged: () => void;
}) {
  const { employee, outletId, today, onChanged } = props;
  const { id } = employee;
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const clock = wallClock(props.offsetMin, locale);
  const outlets = useOutlets();
  const [mayManage, mayEnrol, mayView] = [
    useCan('hr.employee.manage'),
    useCan('hr.face.enrol'),
    useCan('hr.attendance.view'),
  ];
  const saved = { name: employee.name, job_title: employee.job_title ?? '', outlet_ids: employee.outlet_ids };
  const [draft, setDraft] = useState(saved);
  const [open, setOpen] = useState<'enrol' | 'erase' | 'archive' | null>(null);
  const [failure, setFailure] = useState<string | null>(null);
  const from = addDays(today, 1 - MONTH_DAYS);
  const month = useOfficeRead(`${id} ${outletId} ${today}`, async () =>
    mayView ? fetchHours({ outletId, from, to: today, employeeId: id }) : { employees: [] },
  );
  const sessions = [...(month.data?.employees[0]?.sessions ?? [])].reverse();
  const isChanged = JSON.stringify(draft) !== JSON.stringify(saved);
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
  const name = firstName(employee.name);
  const toggle = (outlet: string) =>
    setDraft((now) => ({
      ...now,
      outlet_ids: now.outlet_ids.includes(outlet)
        ? now.outlet_ids.filter((one) => one !== outlet)
        : [...now.outlet_ids, outlet],
    }));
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
        <>
          <TextField
            value={draft.name}
            onChangeText={(text) => setDraft({ ...draft, name: text })}
            accessibilityLabel={t('hr.people.name')}
            placeholder={t('hr.people.name')}
            maxLength={80}
          />
          <TextField
            value={draft.job_title}
            onChangeText={(text) => setDraft({ ...draft, job_title: text })}
            accessibilityLabel={t('hr.people.job')}
            placeholder={t('hr.people.job')}
            maxLength={60}
          />
          {outlets.length > 1 && (
            <View style={styles.chips}>
              {outlets.map((outlet) => (
                <SelectChip
                  key={outlet.id}
                  label={outlet.name}
                  selected={draft.outlet_ids.includes(outlet.id)}
                  onPress={() => toggle(outlet.id)}
                />
              ))}
            </View>
          )}
          {isChanged && (
            <PrimaryCta
              label={t('common.save')}
              disabled={!draft.name.trim() || draft.outlet_ids.length === 0}
              onPress={() => void run(() => changeEmployee(id, draft))}
            />
          )}
        </>
      )}
      {failure && !open && (
        <Text role="alert" style={{ color: theme.tonesRose.fg }}>
          {failure}
        </Text>
      )}
      {sessions.length > 0 && (
        <View>
          <Text style={[styles.sub, { color: theme.textSub }]}>{t('hr.people.month')}</Text>
          {sessions.map((one, at) => (
            <View
              key={`${one.in_punch_id} ${one.out_punch_id}`}
              style={[styles.session, at > 0 && [styles.next, { borderColor: theme.rowRule }]]}
            >
              <View style={styles.texts}>
                <Text style={styles.day}>{dayText(one.date, locale)}</Text>
                {one.corrected_by && (
                  <Text style={[styles.small, { color: theme.textSub }]}>
                    {t('hr.people.correctedTpl', { name: one.corrected_by, reason: one.reason ?? '' })}
                  </Text>
                )}
                {one.flags.includes('queued_offline') && (
                  <Text style={[styles.small, { color: theme.textSub }]}>{t('hr.people.late')}</Text>
                )}
              </View>
              <Text style={styles.times}>{`${clock(one.in)}–${one.out ? clock(one.out) : ''}`}</Text>
              <Text style={styles.worked}>
                {one.open_flags.length > 0 ? '?' : hoursShort(one.worked_minutes)}
              </Text>
            </View>
          ))}
        </View>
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
          onClose={() => setOpen(null)}
          onEnrolled={() => {
            setOpen(null);
            onChanged();
          }}
        />
      )}
      {(open === 'erase' || open === 'archive') && (
        <ModalSheet
          open
          onClose={() => setOpen(null)}
          icon={I.AlertTri}
          iconTone="rose"
          title={t(`hr.people.${open}Title`, { name })}
          width={460}
          footer={
            <>
              <GhostButton onPress={() => setOpen(null)}>{t('common.cancel')}</GhostButton>
              <PrimaryCta
                tone="danger"
                label={t(`hr.people.${open}`)}
                style={styles.grow}
                onPress={() =>
                  void run(() => (open === 'erase' ? eraseFace(id) : changeEmployee(id, { archived: true })))
                }
              />
            </>
          }
        >
          <Text style={styles.body}>{t(`hr.people.${open}Body`, { name })}</Text>
          {failure && (
            <Text role="alert" style={{ color: theme.tonesRose.fg }}>
              {failure}
            </Text>
          )}
        </ModalSheet>
      )}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  pane: { gap: 12, padding: 16 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  photo: { width: 64, height: 64, borderRadius: 16 },
  texts: { flex: 1, minWidth: 0 },
  title: { fontSize: 20, lineHeight: 26, fontWeight: '700' },
  buttons: { flexDirection: 'row', gap: 8 },
  grow: { flex: 1 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  sub: { fontSize: 13, lineHeight: 20, fontWeight: '600' },
  session: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 10, paddingVertical: 4 },
  next: { borderTopWidth: 1 },
  day: { fontSize: 14.5, lineHeight: 20, fontWeight: '600' },
  small: { fontSize: 12.5, lineHeight: 17 },
  times: { fontSize: 14, fontVariant: ['tabular-nums'] },
  worked: { width: 48, textAlign: 'right', fontSize: 14, fontWeight: '700', fontVariant: ['tabular-nums'] },
  body: { paddingBottom: 16, fontSize: 15, lineHeight: 22 },
});
